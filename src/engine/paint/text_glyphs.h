// Glyphs painted once for each size and rim, kept in two layers, so that texts are only put together from them.
#pragma once
#include <memory>

#include "engine/paint/fonts.h"
#include "engine/paint/text_painter.h"

struct GlyphInk {
  GlyphLook look;
  float rim = 0, drop = 0;  // in pixels
};
struct InkedGlyph {
  int width = 0, height = 0;
  int left = 0, top = 0;           // from the line's point to the upper left corner, in pixels, y down
  std::vector<std::uint8_t> face;  // how much of a pixel the letter covers
  std::vector<std::uint8_t> rim;   // the same with rim and drop; none without a rim
  TexturePixels colors;            // of a picture; letters have none of their own
};
std::shared_ptr<const InkedGlyph> InkGlyph(const Glyph& glyph, const GlyphInk& ink);

// A picture within a text, as a glyph; one without advance if there is none of this name.
Glyph SpriteGlyph(const std::string& name);
