// Draws turned, mirrored and stretched pictures into memory, for devices without a graphics card: SDL alone takes ten
// times as long for them.
#pragma once
#include <cmath>
#include <cstdint>
#include <span>

#include "engine/base/color.h"
#include "engine/base/vec2.h"
#include "engine/draw/soft_pixels.h"
#include "engine/paint/pixels.h"

struct SoftPicture {
  SoftPicture(int width, int height, std::span<const std::uint32_t> colors);  // ARGB

  const std::uint64_t serial;  // no other one has it, not even later
  const int width, height;
  const int stride;      // pixels in a row: it has a border, which repeats its outermost ones
  TexturePixels pixels;  // colours already multiplied by their alpha
  bool isOpaque = true;
  Vec2 filledFrom, filledTo;  // nothing is to be seen outside
};

// Which point of the picture shows at a pixel: `start` for the frame's first one, then so much more for each to the
// right and down. Points outside of the part are not drawn.
struct SoftMapping {
  Vec2 start, right{1, 0}, down{0, 1};
  Vec2 partStart, partEnd;

  bool IsUpright() const { return right.y == 0 && down.x == 0; }
  bool IsPixelByPixel() const {
    const auto isMiddle = [](float place) { return place - std::floor(place) == .5f; };
    return right == Vec2{1, 0} && down == Vec2{0, 1} && isMiddle(start.x) && isMiddle(start.y);
  }
};

void SoftCopy(const SoftPicture& picture, const SoftMapping& mapping, const SoftArea& area, Color tint);
Channels ColorIn(const SoftPicture& picture, float x, float y);  // at a place between its pixels
