/*
 * Works out where each part of a puppet is, by walking from carriers to what they carry. Each part
 * takes its carrier's place and turn, adds its own motion and leaves a Carrier for those on it.
 * Shadows take another way and follow the root only sideways.
 */
#include "engine/animation/pose.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/clips.h"

namespace {
struct Carrier {  // what moves a part along
  Vec2 at, stretch{1, 1};
  float angle = 0;
  Vec2 Moved(Vec2 offset) const { return at + (offset * stretch).Turned(angle); }
};

// How long the axes of something turned become when all is stretched across and up.
Vec2 Stretched(Vec2 stretch, float angle) {
  // Otherwise {2, 1} at 90 degrees becomes {1, 2}.
  if (stretch.x == stretch.y) return stretch;
  const float cosine = std::cos(angle * kRadians), sine = std::sin(angle * kRadians);
  return {std::hypot(stretch.x * cosine, stretch.y * sine), std::hypot(stretch.x * sine, stretch.y * cosine)};
}

constexpr float kShadowGoneAt = 200;  // height of a leap; it keeps half its size at least

PosedPart OnGround(const PuppetLook::Part& part, const Motion& motion, const Motion& root) {
  // A leap of 50 leaves three quarters of the size, 100 or more leaves half.
  const float size = part.scale * (1 - std::clamp(root.at.y / kShadowGoneAt, 0.f, .5f));
  const Vec2 at = part.at + motion.at + Vec2{root.at.x, 0};
  return {part.name, part.sprite, at, motion.scale * size, 0, motion.alpha * root.alpha, true, {}};
}
}  // namespace

void Pose(const PuppetLook& look, const Clips* clips, const PoseOptions& options, std::vector<PosedPart>& parts) {
  const auto motionOf = [clips](PartName part) { return clips ? clips->MotionOf(part) : Motion{}; };
  const Motion root = motionOf(kRoot);
  const Carrier ground{root.at * look.size, root.scale * look.size, root.angle};
  std::array<Carrier, kMostRigParts> carriers;
  parts.assign(look.parts.size(), {});
  // The order has carriers first, so the entry read below is already filled; results still go to
  // the part's own index and stay from back to front.
  for (const int index : look.order) {
    const PuppetLook::Part& part = look.parts[std::size_t(index)];
    const Motion motion = motionOf(part.name);
    PosedPart& posed = parts[std::size_t(index)];
    if (part.isOnGround) {
      posed = OnGround(part, motion, root);
      posed.at = posed.at * look.size, posed.scale = posed.scale * look.size;
      continue;
    }
    const Carrier& on = part.on < 0 ? ground : carriers[std::size_t(part.on)];
    const float rest = part.aims && options.aim ? *options.aim : part.angle;
    const float turned = on.angle + motion.angle;
    const Vec2 way = part.aims ? motion.at.Turned(rest) : motion.at;  // a gun jerks back along its barrel
    const Vec2 pivot = on.Moved(part.at + part.pivot + way);
    // Keeps the pivot in place: with a pivot 10 up and a motion scale of 2, the part itself moves
    // 10 down.
    const Vec2 at = pivot - (part.pivot * motion.scale * ground.stretch).Turned(turned);
    // The rest angle and the look's scale are left out, so they don't shift what is carried.
    carriers[std::size_t(index)] = {at, motion.scale * ground.stretch, turned};
    const Vec2 scale = Stretched(ground.stretch, rest + motion.angle) * motion.scale * part.scale;
    posed = {part.name, part.sprite, at, scale, turned + rest, motion.alpha * root.alpha, false, {}};
    if (part.mirrored) posed.scale.x = -posed.scale.x;
    // Only the offset is wanted, so the carrier's place is taken off again.
    if (part.aside != Vec2{}) posed.aside = on.Moved(part.aside) - on.at;
  }
  if (!options.onlyBust) return;
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (look.parts[i].isLow) parts[i].sprite = nullptr;
}
