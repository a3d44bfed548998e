// Puts one picture on another: moved, scaled, turned, mirrored, in other colours.
#pragma once
#include "engine/base/vec2.h"
#include "engine/paint/picture.h"

struct Placement {
  Vec2 middle;  // in pixels of the picture below, from its upper left corner
  float scale = 1;
  float turn = 0;  // degrees, clockwise
  bool isFlipped = false;
};

struct Recoloring {
  float hue = 0;  // degrees
  float saturation = 1, brightness = 1;
  Color tint;
  bool keepsSkin = false;  // faces keep their colour when the hue changes

  bool IsNone() const { return hue == 0 && saturation == 1 && brightness == 1 && tint == Color{}; }
};

void Stamp(Picture& below, const Picture& picture, const Placement& place, const Recoloring& colors = {});
