// Where and how something is drawn.
#pragma once
#include "engine/base/color.h"
#include "engine/base/vec2.h"

struct Place {
  Vec2 at;              // pixels from the picture's upper left corner
  Vec2 scale;           // pixels in one canvas unit; a negative x mirrors
  float angle = 0;      // degrees, counter-clockwise
  Color tint;           // its alpha fades
  bool isGrey = false;  // pictures lose their colours
  // Moves by parts of a pixel, as the world and breathing units do. Else pictures stand on whole ones: that is sharper.
  bool isSmooth = false;

  // The place of a point that lies so many canvas units from here, y up.
  Place Moved(Vec2 units) const {
    Place moved = *this;
    const Vec2 way = (units * scale).Turned(angle);
    moved.at = {at.x + way.x, at.y - way.y};
    return moved;
  }
  Place Turned(float degrees) const {
    Place turned = *this;
    turned.angle += scale.x * scale.y < 0 ? -degrees : degrees;
    return turned;
  }
  Place Scaled(Vec2 factors) const {
    Place scaled = *this;
    scaled.scale = scale * factors;
    return scaled;
  }
  Place Tinted(Color color) const {
    Place tinted = *this;
    tinted.tint = tint * color;
    return tinted;
  }
  Vec2 ToUnits(Vec2 pixel) const {  // the other way round
    const Vec2 away = Vec2{pixel.x - at.x, at.y - pixel.y}.Turned(-angle);
    return {scale.x != 0 ? away.x / scale.x : 0, scale.y != 0 ? away.y / scale.y : 0};
  }
};
