/*
 * Draws a trough, then a pale filling up to lost and the coloured one up to value over it; trough
 * and coloured filling are looked up again only when the color changes.
 */
#include "engine/ui/bar.h"

#include <algorithm>

#include "engine/objects/model.h"

COMPONENT(Bar)

namespace {
constexpr float kInside = 2;  // the filling, from the trough's edge
}

void Bar::Draw(Pen& pen, const Place& place) {
  if (!filling || paintedColor != color) {
    paintedColor = color;
    trough = &FindSprite("bar/back");
    filling = &FindSprite("bar/fill?color=" + color);
  }
  pen.DrawSprite(*trough, place, size);
  if (lost > value) Fill(pen, place, FindSprite("bar/fill?color=light"), lost);
  Fill(pen, place, *filling, value);
}

void Bar::Fill(Pen& pen, const Place& place, const Sprite& sprite, float part) const {
  const float share = std::clamp(part, 0.f, 1.f);
  if (share <= 0) return;
  const Vec2 inside = size - Vec2{kInside, kInside} * 2;
  const bool isTall = size.y > size.x;
  const float length = isTall ? inside.y : inside.x, width = isTall ? inside.x : inside.y;
  // At 120 by 18 the inside is 116 by 14: half full is 58 long and moves back by 29, so that the
  // starting end stays put; 0.05 gives 14 instead of 5.8.
  const float filled = std::max(width, length * share);  // never shorter than its round ends
  const float back = (filled - length) / 2;
  pen.DrawSprite(sprite, place.Moved(isTall ? Vec2{0, back} : Vec2{back, 0}),
                 isTall ? Vec2{width, filled} : Vec2{filled, width});
}
