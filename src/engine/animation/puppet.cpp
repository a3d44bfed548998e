/*
 * Draws a puppet's sprites in their current pose and finds places on it for effects. The look is
 * fetched again when the puppet or skin changes, and its box at rest is measured then; drawing and
 * places pose it anew at each call. Poses know nothing of mirroring, so each way out flips x
 * itself.
 */
#include "engine/animation/puppet.h"

#include <algorithm>

#include "engine/animation/clips.h"
#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"

COMPONENT(Puppet)

const PuppetLook& Puppet::Look() const {
  if (!look || lookOf != puppet || lookSkin != skin) {
    look = &FindPuppetLook(puppet, skin, isSharp);
    lookOf = puppet;
    lookSkin = skin;
    Measure();
  }
  return *look;
}

// The list is shared by all: a pose is used at once.
std::vector<PosedPart>& Puppet::Posed() const {
  static auto& parts = *new std::vector<PosedPart>;
  Pose(Look(), object.Find<Clips>(), {.onlyBust = onlyBust, .aim = aim}, parts);
  return parts;
}

void Puppet::Measure() const {
  // A list of its own, so that asking for the size leaves a shared pose in use untouched.
  std::vector<PosedPart> parts;
  Pose(*look, nullptr, {.onlyBust = onlyBust}, parts);
  // The box starts at the object's place and so includes it, even if no sprite reaches there.
  low = high = {};
  for (const PosedPart& part : parts) {
    if (!part.sprite) continue;
    const Vec2 half = part.sprite->size * part.scale * .5f;
    const Vec2 middle = part.at - (part.sprite->pivot * part.scale).Turned(part.angle);
    // A mirrored part has a negative width, which would swap its edges.
    const Vec2 reach{std::abs(half.x), std::abs(half.y)};
    low = {std::min(low.x, middle.x - reach.x), std::min(low.y, middle.y - reach.y)};
    high = {std::max(high.x, middle.x + reach.x), std::max(high.y, middle.y + reach.y)};
  }
}

Vec2 Puppet::Size() const {
  // Called for its effect: it measures when the look has changed.
  Look();
  return high - low;
}
Vec2 Puppet::Middle() const {
  Look();
  const Vec2 middle = (low + high) * .5f;
  return {mirrored ? -middle.x : middle.x, middle.y};
}

std::vector<std::string> Puppet::SpriteNames() const {
  std::vector<std::string> names;
  for (const PuppetLook::Part& part : Look().parts)
    if (part.sprite) names.push_back(part.sprite->name);
  return names;
}

void Puppet::Draw(Pen& pen, const Place& place) {
  Place side = mirrored ? place.Scaled({-1, 1}) : place;
  side.isSmooth = true;
  for (const PosedPart& part : Posed()) {
    if (!part.sprite || part.alpha <= 0) continue;
    // The alpha goes in as a tint, so it fades the sprite without changing its colours.
    const Place own =
        side.Moved(part.at + part.aside).Turned(part.angle).Scaled(part.scale).Tinted({1, 1, 1, part.alpha});
    pen.DrawSprite(*part.sprite, own, {}, part.isShadow ? Flash{} : flash);
  }
}

// ---- places for effects
const PosedPart& Puppet::FindPosed(PartName part) const {
  for (const PosedPart& posed : Posed())
    if (posed.name == part) return posed;
  throw std::runtime_error(puppet + " has no part " + part.Text());
}

Vec2 Puppet::ToWorld(Vec2 units) const {
  // The same flip as in Draw; without it shots would leave from the wrong side.
  if (mirrored) units.x = -units.x;
  return object.ToWorld(object.FindAbove<Canvas>() ? units : units * (1 / kUnitsInWorldUnit));
}

Vec2 Puppet::PartPlace(PartName part) const {
  const PosedPart& posed = FindPosed(part);
  return ToWorld(posed.at + posed.aside);
}

Vec2 Puppet::PartTip(PartName part) const {
  const PosedPart& posed = FindPosed(part);
  // The pivot counts from the sprite's middle: 40 high with a pivot at -12 gives 20 + 12 = 32.
  const float height = posed.sprite ? posed.sprite->size.y / 2 - posed.sprite->pivot.y : 0;
  return ToWorld(posed.at + Vec2{0, height * posed.scale.y}.Turned(posed.angle));
}
