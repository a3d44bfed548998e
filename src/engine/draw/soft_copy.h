// Draws turned, mirrored and stretched pictures into memory, for devices without a graphics card: SDL alone takes ten
// times as long for them.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/color.h"
#include "engine/base/vec2.h"
#include "engine/draw/soft_pixels.h"

struct SoftPicture {
  SoftPicture(int width, int height, const std::vector<std::uint32_t>& colors);  // ARGB

  int stride;                         // pixels in a row: it has a border, which repeats its outermost ones
  std::vector<std::uint32_t> pixels;  // colours already multiplied by their alpha
  Vec2 filledFrom, filledTo;          // nothing is to be seen outside
};

// Which point of the picture shows at a pixel: `start` for the frame's first one, then so much more for each to the
// right and down. Points outside of the part are not drawn.
struct SoftMapping {
  Vec2 start, right, down;
  Vec2 partStart, partEnd;
};

void SoftCopy(const SoftPicture& picture, const SoftMapping& mapping, const SoftArea& area, Color tint);
