#include "engine/ui/text.h"

#include <utility>

#include "engine/base/give_back.h"
#include "engine/objects/model.h"

COMPONENT(Text)

namespace {
const Color kMuted{.72f, .69f, .82f};  // on what is locked or switched off
}  // namespace

TextLook Text::Look() const {
  TextLook look{.style = style, .size = size, .color = color, .align = align, .wrap = wrap, .most = most};
  look.isPlain = isPlain;
  look.sight = sight;
  if (const float scale = object.RestScale(); scale > 0) look.least /= scale;
  return look;
}

void Text::Draw(Pen& pen, const Place& place) {
  const float density = std::abs(place.scale.y);
  if (text.empty() || density <= 0 || place.tint.a <= 0) return;
  // While it grows or shrinks it is stretched: painted anew when it would be blurred, or rests at a smaller size.
  const bool isMoving = std::exchange(lastDensity, density) != density;
  const bool isSharp = drawn && drawn->of.density > density * .8f && (isMoving || drawn->of.density < density * 1.25f);
  const LookedText wanted{text, Look(), isSharp ? drawn->of.density : density};
  if (!drawn || drawn->of != wanted) drawn = TakeDrawnText(wanted);
  pen.DrawText(drawn->picture, drawn->texture, place.isGrey ? place.Tinted(kMuted) : place);
  if (drawn->texture) GiveBack(drawn->picture.pixels);  // it has them
}

Vec2 Text::Size() const {
  if (text != measured.text || Look() != measured.look) {  // asked every frame by layouts
    measured = {text, Look()};
    measuredSize = MeasureText(text, measured.look);
  }
  return measuredSize;
}

Vec2 Text::Middle() const {
  const float half = Size().x / 2;
  return {align == TextAlign::LEFT ? half : align == TextAlign::RIGHT ? -half : 0, 0};
}
