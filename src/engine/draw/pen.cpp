#include "engine/draw/pen.h"

#include <algorithm>

#include "engine/draw/draw_list.h"
#include "engine/draw/drawn_sprites.h"
#include "engine/draw/paper.h"
#include "engine/objects/clock.h"

namespace {
struct SpriteTextures {  // what a sprite's `texture` points to
  std::shared_ptr<Texture> picture, grey, outline;
  double lastDrawn = 0;  // on the real clock
  bool isLarge = false;
};

constexpr int kLargeTexture = 100'000;                      // pixels
constexpr double kLargeUnseen = 20, kSmallUnseen = 3 * 60;  // seconds until they are forgotten
std::vector<const Sprite*>& DrawnSprites() {                // those that have a texture, some of them twice
  static auto& drawn = *new std::vector<const Sprite*>;
  return drawn;
}

SpriteTextures& TexturesOf(const Sprite& sprite) {
  if (!sprite.texture) sprite.texture = std::make_shared<SpriteTextures>();
  return *static_cast<SpriteTextures*>(sprite.texture.get());
}

void Forget(bool (*isMeant)(const SpriteTextures&)) {
  std::erase_if(DrawnSprites(), [isMeant](const Sprite* sprite) {
    if (sprite->texture && !isMeant(TexturesOf(*sprite))) return false;
    sprite->texture = nullptr;
    return true;
  });
}

// The next distance from a place that ends on a whole pixel.
float OnPixel(float distance, float from, float scale) {
  return scale == 0 ? distance : (std::round(from + distance * scale) - from) / scale;
}

// From ink over slate to a pale lilac, by how bright the pixel is.
std::uint32_t Greyed(std::uint32_t pixel) {
  const float red = float(pixel >> 16 & 255), green = float(pixel >> 8 & 255), blue = float(pixel & 255);
  const float light = (.3f * red + .59f * green + .11f * blue) / 255;
  const auto channel = [light](float ink, float pale) { return std::uint32_t(ink + (pale - ink) * light + .5f); };
  return (pixel & 0xff000000) | channel(29, 176) << 16 | channel(23, 170) << 8 | channel(56, 204);
}
}  // namespace

bool IsOpaque(const Sprite& sprite) {
  const Texture* const picture = sprite.texture ? TexturesOf(sprite).picture.get() : nullptr;
  return picture && picture->isOpaque;
}

void ForgetSmallSprites() {
  Forget([](const SpriteTextures& textures) { return !textures.isLarge; });
}

void ForgetUnseenSprites() {
  static double looked = 0;  // only once a second: there are thousands
  const double second = std::floor(Time::real);
  if (std::exchange(looked, second) == second) return;
  Forget([](const SpriteTextures& textures) {
    return Time::Reached(Time::real, textures.lastDrawn + (textures.isLarge ? kLargeUnseen : kSmallUnseen));
  });
}

const Texture& Pen::MadeFrom(const Sprite& sprite, std::shared_ptr<Texture>& texture,
                             std::uint32_t (*change)(std::uint32_t)) {
  if (!texture) {
    SpritePicture picture = PaintSprite(sprite);
    if (change) {
      std::uint32_t last = 0, changed = change(last);  // of the one before: most are clear
      for (std::uint32_t& pixel : picture.pixels) {
        if (pixel != last) last = pixel, changed = change(pixel);
        pixel = changed;
      }
    }
    texture = paper.NewTexture(picture.width, picture.height, picture.pixels);
    TexturesOf(sprite).isLarge |= texture->width * texture->height > kLargeTexture;
    DrawnSprites().push_back(&sprite);
  }
  TexturesOf(sprite).lastDrawn = Time::real;
  return *texture;
}

const Texture& Pen::TextureOf(const Sprite& sprite, bool isGrey) {
  SpriteTextures& textures = TexturesOf(sprite);
  return isGrey ? MadeFrom(sprite, textures.grey, Greyed) : MadeFrom(sprite, textures.picture, nullptr);
}

const Texture& Pen::OutlineOf(const Sprite& sprite) {
  return MadeFrom(sprite, TexturesOf(sprite).outline, [](std::uint32_t pixel) { return pixel | 0xffffff; });
}

void Pen::DrawSprite(const Sprite& sprite, const Place& place, Vec2 size, Flash flash) {
  if (place.tint.a <= 0) return;
  if (size == Vec2{}) size = sprite.size;
  if (sprite.slice > 0 && size != sprite.size) return DrawSliced(sprite, place, size);
  const Vec2 stretch{size.x / sprite.size.x, size.y / sprite.size.y};
  const Vec2 whole = (sprite.size + Vec2{sprite.padding, sprite.padding} * 2) * stretch;
  const Vec2 corner = whole * -.5f - sprite.pivot * stretch;
  paper.Copy(TextureOf(sprite, place.isGrey), {place, corner, whole}, nullptr);
  if (flash.strength > 0)
    paper.Copy(OutlineOf(sprite), {place.Tinted(flash.color.Faded(flash.strength)), corner, whole}, nullptr);
}

void Pen::DrawSpritePart(const Sprite& sprite, const Place& place, Vec2 size, Vec2 from, Vec2 to) {
  if (place.tint.a <= 0 || to.x <= from.x || to.y <= from.y) return;
  const Texture& texture = TextureOf(sprite, place.isGrey);
  const float pixels = float(texture.width) / (sprite.size.x + 2 * sprite.padding);
  const auto start = [&](float share, float length) { return int((sprite.padding + share * length) * pixels + .5f); };
  const int left = start(from.x, sprite.size.x), top = start(1 - to.y, sprite.size.y);
  const SDL_Rect part{left, top, std::max(1, start(to.x, sprite.size.x) - left),
                      std::max(1, start(1 - from.y, sprite.size.y) - top)};
  paper.Copy(texture, {place, (from - Vec2{.5f, .5f}) * size, (to - from) * size}, &part);
}

// Nine parts: the corners keep their size, the rest stretches.
void Pen::DrawSliced(const Sprite& sprite, const Place& place, Vec2 size) {
  const Texture& texture = TextureOf(sprite, place.isGrey);
  const Vec2 whole = size + Vec2{sprite.padding, sprite.padding} * 2;
  const float pixels = float(texture.width) / (sprite.size.x + 2 * sprite.padding);
  const float corner = std::min({sprite.slice + sprite.padding, whole.x / 2, whole.y / 2});
  const int cut = int((sprite.slice + sprite.padding) * pixels);
  const int sourceX[] = {0, cut, texture.width - cut, texture.width};
  int sourceY[] = {0, cut, texture.height - cut, texture.height};
  float x[] = {0, corner, whole.x - corner, whole.x}, y[] = {0, corner, whole.y - corner, whole.y};
  // A battle has dozens of bars. They are all ends, and have hardly a middle row to leave out: one row will do.
  const bool isBar = corner * 2 >= whole.y && texture.height - 2 * cut <= cut / 4;
  const int rows = isBar ? 1 : 3;
  if (isBar) sourceY[1] = texture.height, y[1] = whole.y;
  if (place.angle == 0)  // parts that meet between two pixels would show a seam
    for (int i = 0; i < 4; ++i) {
      x[i] = OnPixel(x[i] - whole.x / 2, place.at.x, place.scale.x) + whole.x / 2;
      y[i] = OnPixel(y[i] - whole.y / 2, place.at.y, place.scale.y) + whole.y / 2;
    }
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < rows; ++row) {
      const SDL_Rect part{sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                          sourceY[row + 1] - sourceY[row]};
      const Vec2 boxSize{x[column + 1] - x[column], y[row + 1] - y[row]};
      if (part.w <= 0 || part.h <= 0 || boxSize.x <= 0 || boxSize.y <= 0) continue;
      paper.Copy(texture, {place, {x[column] - whole.x / 2, whole.y / 2 - y[row + 1]}, boxSize}, &part);
    }
}

void Pen::DrawText(const PaintedText& text, std::shared_ptr<Texture>& texture, const Place& place) {
  if (place.tint.a <= 0 || text.width == 0) return;
  if (!texture) texture = paper.NewTexture(text.width, text.height, text.pixels);
  const float unit = text.density;
  const Vec2 size{float(text.width) / unit, float(text.height) / unit};
  paper.Copy(*texture, {place, {-text.origin.x / unit, text.origin.y / unit - size.y}, size}, nullptr);
}

void Pen::FillBox(const Place& place, Vec2 size) {
  if (place.tint.a <= 0) return;
  if (place.angle == 0) {
    const Vec2 box{std::abs(size.x * place.scale.x), std::abs(size.y * place.scale.y)};
    return paper.Fill(SDL_FRect{place.at.x - box.x / 2, place.at.y - box.y / 2, box.x, box.y}, place.tint);
  }
  const float width = std::abs(size.y * place.scale.y);
  const RibbonPoint ends[] = {{place.Moved({-size.x / 2, 0}).at, width, place.tint},
                              {place.Moved({size.x / 2, 0}).at, width, place.tint}};
  DrawRibbon(ends, 1);
}

void Pen::DrawTiles(const Sprite& sprite, const Place& place, Vec2 size, Vec2 shift) {
  const Vec2 tile = sprite.size, half = size * .5f;
  if (place.tint.a <= 0 || tile.x <= 0 || tile.y <= 0) return;
  const Vec2 reach = half * Vec2{std::abs(place.scale.x), std::abs(place.scale.y)};
  const auto whole = [](Vec2 pixel) { return Vec2{std::round(pixel.x), std::round(pixel.y)}; };
  const PixelBox box{whole(place.at - reach), whole(place.at + reach)};
  const PixelBox* const before = window;
  const PixelBox seen = before ? box.Cut(*before) : box;
  SetWindow(&seen);
  const auto first = [](float shift, float tile) { return shift - std::ceil(shift / tile) * tile; };  // 0 or just below
  for (float x = first(shift.x, tile.x) - half.x; x < half.x; x += tile.x)
    for (float y = first(shift.y, tile.y) - half.y; y < half.y; y += tile.y)
      DrawSprite(sprite, place.Moved(Vec2{x, y} + tile * .5f + sprite.pivot));
  SetWindow(before);
}

void Pen::DrawRibbon(std::span<const RibbonPoint> path, float soft) {
  static auto& mesh = *new RibbonMesh;  // kept for its memory
  mesh.Clear();
  AddRibbon(mesh, path, soft);
  if (!mesh.triangles.empty()) paper.Fill(mesh, nullptr);
}

void Pen::DrawRibbon(std::span<const RibbonPoint> path, const Sprite& sprite, float length, float shift) {
  static auto& mesh = *new RibbonMesh;
  mesh.Clear();
  const float edge = sprite.padding / (sprite.size.x + 2 * sprite.padding);
  AddRibbon(mesh, path, {.length = std::max(1.f, length), .shift = shift, .left = edge, .right = 1 - edge});
  if (!mesh.triangles.empty()) paper.Fill(mesh, &TextureOf(sprite, false));
}

void Pen::SetWindow(const PixelBox* box) {
  window = box;
  if (!box) return paper.SetWindow(nullptr);
  const SDL_Rect pixels{int(std::floor(box->low.x)), int(std::floor(box->low.y)),
                        std::max(0, int(std::ceil(box->high.x - box->low.x))),
                        std::max(0, int(std::ceil(box->high.y - box->low.y)))};
  paper.SetWindow(&pixels);
}
