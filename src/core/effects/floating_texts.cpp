#include "core/effects/floating_texts.h"

#include <algorithm>
#include <ranges>

#include "engine/base/format.h"
#include "engine/base/give_back.h"
#include "engine/base/random.h"
#include "engine/draw/view.h"
#include "engine/effects/ground.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(FloatingTexts)

void FloatingTexts::Show(Vec2 world, std::string_view text, const FloatingText& look) {
  const Vec2 away{looks.Range(-strays, strays), 0};
  Rising fresh{FindLine(text, look), world * kUnitsInWorldUnit + away, Time::now, look.isAbove};
  fresh.from.x = InSight(fresh.from.x, fresh.line->width, look);
  if (look.yields && MeetsAnother(fresh)) return;
  if (look.stacks) MakeRoomFor(fresh);
  shown.push_back(fresh);
}

// A hit at the edge can be read, too.
float FloatingTexts::InSight(float x, float width, const FloatingText& look) {
  constexpr float kLargest = 1.25f, kGap = 4;  // as the clip begins
  const float edge = View::kHalfWidth * kUnitsInWorldUnit - kLargest * width / 2 - kGap;
  const float left = look.coveredLeft - edge;
  return left < edge ? std::clamp(x, left, edge) : x;
}

void FloatingTexts::MakeRoomFor(const Rising& fresh) {
  constexpr Vec2 kOfSameUnit{60, 60};
  float top = fresh.Y() + fresh.HalfHeight();
  for (Rising& earlier : std::views::reverse(shown)) {
    const Vec2 away = earlier.from - fresh.from;
    const bool isBelow = earlier.Y() + earlier.HalfHeight() < fresh.Y();
    if (std::abs(away.x) > kOfSameUnit.x || std::abs(away.y) > kOfSameUnit.y || isBelow) continue;
    earlier.lift = std::max(earlier.lift, top + earlier.HalfHeight() - earlier.from.y);
    top = earlier.Y() + earlier.HalfHeight();
  }
}

// All rise fast at first and then slowly, so a later one comes closest to an earlier one when that begins to fade. The
// same text keeps further away: "Critical" over each head would hide a crowd and tell nothing new.
bool FloatingTexts::MeetsAnother(const Rising& fresh) const {
  constexpr double kFades = .6;                       // in the clip
  constexpr float kSameAside = 1.5f, kSameAbove = 9;  // times as far
  const auto rise = [&](double age) { return motion->MotionOf(kRoot, age).at.y; };
  return std::ranges::any_of(shown, [&](const Rising& earlier) {
    const bool isSame = earlier.line == fresh.line;
    const float width = (earlier.line->width + fresh.line->width) / 2 * (isSame ? kSameAside : 1),
                height = (earlier.HalfHeight() + fresh.HalfHeight()) * (isSame ? kSameAbove : 1);
    if (std::abs(earlier.from.x - fresh.from.x) >= width) return false;
    const double age = Time::now - earlier.born;
    const auto isClose = [&](double later) {
      return std::abs(earlier.Y() + rise(age + later) - fresh.Y() - rise(later)) < height;
    };
    return isClose(0) || isClose(std::max(0., kFades - age));
  });
}

std::shared_ptr<FloatingTexts::Line> FloatingTexts::FindLine(std::string_view text, const FloatingText& look) {
  key.assign(look.sprite).append(text).append(look.isBig ? "\n+" : "\n");
  key.append(look.style).push_back(char(look.scale * 100));
  if (look.color)
    for (float part : {look.color->r, look.color->g, look.color->b}) key.push_back(char(int(part * 255)));
  if (const auto* known = lines.Find(key)) return *known;
  Line line{
      look.sprite.empty() ? std::string(text) : Format("<sprite={0}> {1}", look.sprite, text),
      {.style = std::string(look.style), .size = (look.isBig ? bigSize : size) * look.scale, .color = look.color}};
  line.width = MeasureText(line.text, line.look).x;
  return lines.Add(key, std::make_shared<Line>(std::move(line)), 1);
}

void FloatingTexts::OnFrame() {
  constexpr float kLiftSpeed = 900;
  std::erase_if(shown, [&](const Rising& text) { return Time::now - text.born >= double(motion->length); });
  for (Rising& text : shown) text.lifted = std::min(text.lift, text.lifted + kLiftSpeed * Time::frame);
}

void FloatingTexts::Draw(Pen& pen, const Place& place) {
  const Place ground = GroundUnder(*this, place);
  for (bool isAbove : {false, true})
    for (const Rising& text : shown)
      if (text.isAbove == isAbove) Draw(text, pen, ground);
}

Motion FloatingTexts::MotionOf(const Rising& text) const {
  Motion now = motion->MotionOf(kRoot, Time::now - text.born);
  now.at.y += text.lifted;
  return now;
}

void FloatingTexts::Draw(const Rising& text, Pen& pen, const Place& ground) const {
  Line& line = *text.line;
  const float density = ground.scale.y;
  if (line.picture.width == 0 || line.picture.density != density) {
    line.picture = PaintText(line.text, line.look, density);
    line.texture = nullptr;
  }
  const Motion now = MotionOf(text);
  pen.DrawText(line.picture, line.texture,
               ground.Moved(text.from + now.at).Scaled(now.scale).Tinted({1, 1, 1, now.alpha}));
  if (line.texture) GiveBack(line.picture.pixels);  // it has them
}

std::vector<FloatingTexts::Seen> FloatingTexts::Shown() const {
  std::vector<Seen> texts;
  for (const Rising& text : shown) texts.push_back({text.line->text, text.from + MotionOf(text).at});
  return texts;
}
