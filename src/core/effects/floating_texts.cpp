#include "core/effects/floating_texts.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/effects/ground.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(FloatingTexts)

void FloatingTexts::Show(Vec2 world, std::string_view text, const FloatingText& look) {
  const Vec2 away{looks.Range(-strays, strays), 0};
  shown.push_back({FindLine(text, look), world * kUnitsInWorldUnit + away, Time::now, look.isAbove});
}

std::shared_ptr<FloatingTexts::Line> FloatingTexts::FindLine(std::string_view text, const FloatingText& look) {
  key.assign(text).append(look.isBig ? "\n+" : "\n").append(look.style).push_back(char(look.scale * 100));
  if (look.color)
    for (float part : {look.color->r, look.color->g, look.color->b}) key.push_back(char(int(part * 255)));
  if (const auto* known = lines.Find(key)) return *known;
  Line line{
      std::string(text),
      {.style = std::string(look.style), .size = (look.isBig ? bigSize : size) * look.scale, .color = look.color}};
  return lines.Add(key, std::make_shared<Line>(std::move(line)), 1);
}

void FloatingTexts::OnFrame() {
  std::erase_if(shown, [&](const Rising& text) { return Time::now - text.born >= double(motion->length); });
}

void FloatingTexts::Draw(Pen& pen, const Place& place) {
  const Place ground = GroundUnder(*this, place);
  for (bool isAbove : {false, true})
    for (const Rising& text : shown)
      if (text.isAbove == isAbove) Draw(text, pen, ground);
}

void FloatingTexts::Draw(const Rising& text, Pen& pen, const Place& ground) const {
  Line& line = *text.line;
  const float density = ground.scale.y;
  if (line.picture.width == 0 || line.picture.density != density) {
    line.picture = PaintText(line.text, line.look, density);
    line.texture = nullptr;
  }
  const Motion now = motion->MotionOf(kRoot, Time::now - text.born);
  pen.DrawText(line.picture, line.texture,
               ground.Moved(text.from + now.at).Scaled(now.scale).Tinted({1, 1, 1, now.alpha}));
}

std::vector<std::string> FloatingTexts::Shown() const {
  std::vector<std::string> texts;
  for (const Rising& text : shown) texts.push_back(text.line->text);
  return texts;
}
