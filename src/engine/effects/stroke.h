// What lines and trails are drawn with: several strokes over each other make a glow, an ink edge and a bright core.
#pragma once
#include <span>

#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

struct Stroke {                  // measures are canvas units
  std::vector<float> widths{6};  // from start to end, evenly spaced
  std::vector<Color> colors;     // likewise; white without any
  float soft = 1;                // over how much of the width its edges fade
  bool round = false;            // its ends are
  std::string sprite;            // repeated along it; empty: plain colour
  float length = 0;              // of one such picture; 0: as long as it is painted
  float roll = 0;                // how far the pictures run towards the end in a second
  FIELDS(widths, colors, soft, round, sprite, length, roll)
};

// Along a path of pixels.
void DrawStrokes(Pen& pen, const std::vector<Stroke>& strokes, std::span<const Vec2> pixels, const Place& place);
std::vector<std::string> SpritesOfStrokes(const std::vector<Stroke>& strokes);
