/*
 * Turns a laid-out text into pixels. TextPainter fetches the ink of each glyph and widens its
 * bounds by it; only then can it make a TextCanvas of just that size. The canvas first gets a
 * colour for each row, then the glyphs' coverage and own colours, and at the end joins its layers
 * into one value per pixel, with alpha in the top byte. The layout has y up in canvas units, the
 * canvas y down in pixels, and Ink turns one into the other.
 */
#include "engine/paint/text_painter.h"

#include <algorithm>
#include <cmath>

#include "engine/paint/text_glyphs.h"
#include "engine/paint/text_layout.h"

namespace {
// In pixels. No screen shows more, and no text may eat the memory.
constexpr float kMostSize = 1000, kMostReach = 4000;

std::uint32_t Packed(Color color) {
  const auto byte = [](float value) { return std::uint32_t(std::clamp(value, 0.f, 1.f) * 255 + .5f); };
  return byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
}

// `colors` must not be empty, else size() - 1 wraps round. With three colours a share of .75 gives
// place 1.5: the second and third, mixed by .5. At share 1 the inner min keeps the neighbour
// within the list.
Color Gradient(const std::vector<Color>& colors, float share) {
  const float place = std::clamp(share, 0.f, 1.f) * float(colors.size() - 1);
  const std::size_t first = std::min(std::size_t(place), colors.size() - 1);
  return colors[first].Mixed(colors[std::min(first + 1, colors.size() - 1)], place - float(first));
}

// All rims lie under all faces, so a letter's rim never covers its neighbour. Hence two layers until the end.
class TextCanvas {
public:
  TextCanvas(int width, int height)
      : width(std::size_t(width)), face(this->width * std::size_t(height)), rim(face.size()), colors(face.size()) {}

  void FillRow(int y, std::uint32_t color) { std::fill_n(&colors[std::size_t(y) * width], width, color); }

  // `ownColors` has a colour for each row of the glyph; none leaves it with the row's.
  void Add(const InkedGlyph& glyph, int x, int y, const std::vector<std::uint32_t>& ownColors) {
    // Nothing is clipped here: x and y must keep the whole glyph within the canvas, as the bounds
    // gathered by Ink do.
    for (int row = 0; row < glyph.height; ++row) {
      const std::size_t from = std::size_t(row) * std::size_t(glyph.width),
                        to = std::size_t(y + row) * width + std::size_t(x);
      if (!glyph.colors.empty())
        Tint(to, &glyph.face[from], glyph.width, [&](int i) { return glyph.colors[from + std::size_t(i)]; });
      else if (!ownColors.empty())
        Tint(to, &glyph.face[from], glyph.width, [&](int) { return ownColors[std::size_t(row)]; });
      Cover(&face[to], &glyph.face[from], glyph.width);
      if (!glyph.rim.empty()) Cover(&rim[to], &glyph.rim[from], glyph.width);
    }
  }

  std::vector<std::uint32_t> Finish(bool hasRim, std::uint32_t ink) const {
    std::vector<std::uint32_t> pixels(colors);
    std::uint32_t* pixel = pixels.data();
    const std::uint8_t *faceAt = face.data(), *rimAt = rim.data();
    const std::size_t count = pixels.size();
    // With a rim, alpha comes from the rim layer alone, and the face decides how far the ink gives
    // way to the fill. In neither case is the colour multiplied by alpha.
    if (hasRim)
      for (std::size_t i = 0; i < count; ++i) pixel[i] = std::uint32_t(rimAt[i]) << 24 | Mix(ink, pixel[i], faceAt[i]);
    else
      for (std::size_t i = 0; i < count; ++i) pixel[i] = std::uint32_t(faceAt[i]) << 24 | (pixel[i] & 0xFFFFFF);
    return pixels;
  }

private:
  std::size_t width;
  std::vector<std::uint8_t> face, rim;
  std::vector<std::uint32_t> colors;

  static void Cover(std::uint8_t* to, const std::uint8_t* from, int count) {
    for (int i = 0; i < count; ++i) to[i] = std::max(to[i], from[i]);
  }
  template <class ColorAt>  // a pixel belongs to the glyph that covers most of it
  void Tint(std::size_t to, const std::uint8_t* cover, int count, ColorAt colorAt) {
    for (int i = 0; i < count; ++i)
      if (cover[i] >= face[to + std::size_t(i)]) colors[to + std::size_t(i)] = colorAt(i);
  }
  static std::uint32_t Mix(std::uint32_t from, std::uint32_t to, std::uint32_t share) {
    // Stretches 255 to 256, so that full coverage gives `to` exactly after the shift by 8: 127
    // stays 127, 128 becomes 129.
    const std::uint32_t part = share + (share >> 7), rest = 256 - part;  // 0 to 256
    // Red and blue share one multiplication: a byte times 256 at most fills the 16 bits up to the
    // next one, so neither spills over.
    const std::uint32_t redBlue = ((from & 0xFF00FF) * rest + (to & 0xFF00FF) * part) >> 8 & 0xFF00FF;
    const std::uint32_t green = ((from & 0x00FF00) * rest + (to & 0x00FF00) * part) >> 8 & 0x00FF00;
    return redBlue | green;
  }
};

// A glyph with its place in pixels, y down.
struct PixelGlyph {
  std::shared_ptr<const InkedGlyph> inked;
  const PlacedGlyph* placed = nullptr;
  int x = 0, y = 0, foot = 0;
};

// Good for one Paint: glyphs and bounds gather in members and are not reset. The glyphs point into
// the layout, which must live until then.
class TextPainter {
public:
  TextPainter(const TextLook& look, float density) : look(look), style(FindTextStyle(look.style)), density(density) {}

  PaintedText Paint(const TextLayout& layout) {
    PaintedText painted;
    painted.size = layout.size;
    for (const PlacedGlyph& glyph : layout.glyphs) Ink(glyph, layout.scale);
    // Without a visible glyph the bounds are still inside out, and a canvas of negative size would
    // ask for huge memory. `size` is told all the same.
    if (right <= left || bottom <= top) return painted;

    TextCanvas canvas(right - left, bottom - top);
    // Before the glyphs, since filling a row wipes out their tints.
    FillRows(canvas, layout.lines);
    for (const PixelGlyph& glyph : glyphs)
      canvas.Add(*glyph.inked, glyph.x - left, glyph.y - top, OwnColors(glyph, layout.lines));
    painted.width = right - left, painted.height = bottom - top;
    painted.pixels = canvas.Finish(style.rim > 0, Packed(Color::Named("ink")));
    painted.origin = {float(-left), float(-top)};
    return painted;
  }

private:
  const TextLook& look;
  const TextStyle& style;
  const float density;
  const Vec2 sight = look.sight == Vec2() ? Vec2{-kMostReach, kMostReach} : look.sight * density;  // in pixels
  std::vector<PixelGlyph> glyphs;
  int left = 1 << 20, top = 1 << 20, right = -(1 << 20), bottom = -(1 << 20);

  void Ink(const PlacedGlyph& glyph, float scale) {
    // Few sizes and places within a pixel, so that numbers which change find their digits painted. Half a pixel shows
    // in the spacing of small letters only.
    const float size = std::clamp(std::floor(glyph.size * density * 2 + .01f) / 2, 1.f, kMostSize);
    const float steps = size < 48 ? 2 : 1;
    // Below 48 pixels 10.3 goes to 10.5, from there on to 10. Only the fraction shapes the ink,
    // the whole part moves it; floor keeps the fraction from becoming negative left of zero.
    const float x = std::floor(glyph.at.x * density * steps + .5f) / steps;
    GlyphInk ink;
    ink.look = {size, x - std::floor(x), glyph.isBold, glyph.isItalic, glyph.width};
    ink.rim = std::round(style.rim * scale * density * 4) / 4;
    ink.drop = std::round(style.drop * scale * density);

    PixelGlyph pixels{InkGlyph(glyph.glyph, ink), &glyph};
    const InkedGlyph& inked = *pixels.inked;
    const bool isInSight = x + float(inked.left + inked.width) > sight.x && x + float(inked.left) < sight.y;
    if (inked.width == 0 || !isInSight || std::fabs(glyph.at.y * density) > kMostReach) return;
    pixels.foot = -int(std::lround(glyph.at.y * density));
    pixels.x = int(std::floor(x)) + inked.left;
    pixels.y = pixels.foot + inked.top;
    left = std::min(left, pixels.x), right = std::max(right, pixels.x + inked.width);
    top = std::min(top, pixels.y), bottom = std::max(bottom, pixels.y + inked.height);
    glyphs.push_back(std::move(pixels));
  }

  // The fill runs over the height of the capitals that stand at `foot`.
  std::uint32_t FillAt(int y, float foot, float size) const {
    if (look.color) return Packed(*look.color);
    // At size 50 and density 2 the capitals start 72 pixels above the foot and the gradient spans
    // 74, so the row at the foot gets 72/74 of it. Gradient holds the end colours beyond.
    const float capitalsTop = foot - .72f * size * density;
    return Packed(Gradient(style.fill, (float(y) - capitalsTop) / (.74f * size * density)));
  }
  // Needs at least one line, and the lines from top to bottom; the last one colours all rows that
  // are left.
  void FillRows(TextCanvas& canvas, const std::vector<TextLine>& lines) const {
    std::size_t line = 0;
    for (int y = top; y < bottom; ++y) {
      while (line + 1 < lines.size() && float(y) > LowestOf(lines[line])) ++line;
      canvas.FillRow(y - top, FillAt(y, -lines[line].foot * density, lines[line].size));
    }
  }
  float LowestOf(const TextLine& line) const { return (.35f * line.size - line.foot) * density; }  // a p ends there
  // Empty if the line's row colours fit. A letter of another size needs its own gradient: at half
  // the size it would otherwise show only the lower part of the line's.
  std::vector<std::uint32_t> OwnColors(const PixelGlyph& glyph, const std::vector<TextLine>& lines) const {
    const PlacedGlyph& placed = *glyph.placed;
    std::vector<std::uint32_t> colors;
    if (placed.color) {
      colors.assign(std::size_t(glyph.inked->height), Packed(*placed.color));
    } else if (placed.size != lines[placed.line].size) {
      for (int y = 0; y < glyph.inked->height; ++y)
        colors.push_back(FillAt(glyph.y + y, float(glyph.foot), placed.size));
    }
    return colors;
  }
};
}  // namespace

PaintedText PaintText(const std::string& text, const TextLook& look, float density) {
  PaintedText painted = TextPainter(look, density).Paint(LayOutText(text, look));
  // Set here, so that a text without ink has it too.
  painted.density = density;
  return painted;
}

Picture PaintedText::ToPicture() const {
  Picture picture(width, height);
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const auto share = [&](int shift) { return float(pixels[i] >> shift & 255) / 255; };
    picture.Pixels()[i] = Pixel::Of({share(16), share(8), share(0), share(24)});
  }
  return picture;
}
