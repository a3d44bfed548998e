#include "engine/paint/text_glyphs.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "engine/base/recent.h"

namespace {
// ---- pictures within texts
constexpr int kSpriteFont = -1;
constexpr float kSpriteHeight = 1.17f, kSpriteTop = .93f;  // shares of the size, as emoji stand in a line

// Names are emoji or their numbers; an empty picture is left out.
Picture PictureInText(const std::string& name) {
  static constexpr std::array kFaces{"😀", "😂", "😍", "😎", "😢", "😡", "😱", "😴", "🤔", "🥳",
                                     "👍", "👎", "👏", "🙏", "💪", "❤️",  "🔥", "⭐", "🎉", "👑"};
  std::size_t number = 0;
  const char* end = name.data() + name.size();
  if (std::from_chars(name.data(), end, number).ptr != end) return EmojiGlyph(name);
  return number < kFaces.size() ? EmojiGlyph(kFaces[number]) : Picture();
}

struct SpriteShelf {
  struct Entry {
    std::string name;
    float width = 0;  // as a share of its height
  };
  std::vector<Entry> entries;  // their place here is their glyph's index
};
SpriteShelf& Sprites() {
  static auto& sprites = *new SpriteShelf;
  return sprites;
}

GlyphPicture PaintSprite(unsigned index) {
  const SpriteShelf::Entry& entry = Sprites().entries.at(index);
  Picture picture = PictureInText(entry.name);
  const float ownSize = float(picture.Height()) / kSpriteHeight;
  return {std::move(picture), ownSize, 0, kSpriteTop * ownSize};
}

// ---- scaling
// The part of `from` that a pixel of the smaller picture covers, averaged.
Pixel Average(const Picture& from, float left, float top, float side) {
  Pixel sum;
  float total = 0;
  for (int y = int(top); float(y) < top + side; ++y)
    for (int x = int(left); float(x) < left + side; ++x) {
      const float wide = std::min(left + side, float(x + 1)) - std::max(left, float(x));
      const float high = std::min(top + side, float(y + 1)) - std::max(top, float(y));
      sum = sum + from.Get(x, y) * (wide * high);
      total += wide * high;
    }
  return total > 0 ? sum * (1 / total) : sum;
}

void Resize(GlyphPicture& glyph, float size) {
  const float scale = size / glyph.ownSize;
  Picture sized(int(std::ceil(float(glyph.picture.Width()) * scale)),
                int(std::ceil(float(glyph.picture.Height()) * scale)));
  for (int y = 0; y < sized.Height(); ++y)
    for (int x = 0; x < sized.Width(); ++x)
      sized.At(x, y) = Average(glyph.picture, float(x) / scale, float(y) / scale, 1 / scale);
  glyph.picture = std::move(sized);
  glyph.left *= scale, glyph.top *= scale;
}

// ---- inking
std::vector<std::uint8_t> CoverOf(const Picture& picture) {
  std::vector<std::uint8_t> cover(picture.Pixels().size());
  std::transform(picture.Pixels().begin(), picture.Pixels().end(), cover.begin(),
                 [](const Pixel& pixel) { return std::uint8_t(std::clamp(pixel.a, 0.f, 1.f) * 255 + .5f); });
  return cover;
}

InkedGlyph Ink(const Glyph& glyph, const GlyphInk& ink) {
  GlyphPicture drawn = glyph.font == kSpriteFont ? PaintSprite(glyph.index) : PaintGlyph(glyph, ink.look);
  if (drawn.picture.Width() == 0) return {};
  if (drawn.ownSize > 0) Resize(drawn, ink.look.size * ink.look.width);

  const int drop = int(std::lround(ink.drop));
  const int edge = int(std::ceil(ink.rim)) + 1;
  Picture picture(drawn.picture.Width() + 2 * edge, drawn.picture.Height() + 2 * edge + drop);
  picture.Add(drawn.picture, edge, edge);

  InkedGlyph inked{picture.Width(), picture.Height(), int(std::lround(drawn.left)) - edge,
                   -int(std::lround(drawn.top)) - edge};
  inked.face = CoverOf(picture);
  if (drawn.ownSize > 0) inked.colors = picture.ToTexture();
  if (ink.rim <= 0) return inked;

  picture.Outline(ink.rim, Color());
  inked.rim = CoverOf(picture);
  const std::size_t lower = std::size_t(drop) * std::size_t(inked.width);
  for (std::size_t i = inked.rim.size(); i-- > lower;) inked.rim[i] = std::max(inked.rim[i], inked.rim[i - lower]);
  return inked;
}

struct InkKey {
  int font = 0;
  unsigned index = 0;
  std::array<std::int16_t, 6> measures{};  // in sixteenths of a pixel; the two flags; the width in shares
  bool operator==(const InkKey&) const = default;
};
struct InkKeyHash {
  std::size_t operator()(const InkKey& key) const {
    std::uint64_t hash = std::uint64_t(key.font) * 0x9E3779B97F4A7C15u + key.index;
    for (std::int16_t measure : key.measures) hash = (hash ^ std::uint64_t(std::uint16_t(measure))) * 0x100000001B3u;
    return std::size_t(hash ^ hash >> 29);
  }
};
using InkCache = RecentCache<InkKey, std::shared_ptr<const InkedGlyph>, InkKeyHash>;
InkCache& Inked() {
  static auto& cache = *new InkCache(16 << 20);
  return cache;
}
}  // namespace

std::shared_ptr<const InkedGlyph> InkGlyph(const Glyph& glyph, const GlyphInk& ink) {
  const auto sixteenths = [](float pixels) { return std::int16_t(std::lround(pixels * 16)); };
  const InkKey key{
      glyph.font,
      glyph.index,
      {sixteenths(ink.look.size), sixteenths(ink.look.shift), sixteenths(ink.rim), sixteenths(ink.drop),
       std::int16_t(int(ink.look.isBold) | int(ink.look.isItalic) << 1), std::int16_t(ink.look.width * 64)}};
  if (const auto* known = Inked().Find(key)) return *known;
  auto inked = std::make_shared<const InkedGlyph>(Ink(glyph, ink));
  const std::size_t bytes = inked->face.size() + inked->rim.size() + 4 * inked->colors.size() + 200;
  return Inked().Add(key, std::move(inked), bytes);
}

Glyph SpriteGlyph(const std::string& name) {
  std::vector<SpriteShelf::Entry>& entries = Sprites().entries;
  std::size_t index = 0;
  while (index < entries.size() && entries[index].name != name) ++index;
  if (index == entries.size()) {
    const Picture picture = PictureInText(name);
    if (picture.Height() == 0) return {};
    entries.push_back({name, float(picture.Width()) / float(picture.Height())});
  }
  return {.font = kSpriteFont, .index = unsigned(index), .advance = entries[index].width * kSpriteHeight};
}
