#include "engine/draw/pen.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

#include "engine/draw/draw_list.h"
#include "engine/draw/opaque.h"
#include "engine/draw/soft_copy.h"
#include "engine/draw/soft_fill.h"

namespace {
struct SpriteTextures {  // what a sprite's `texture` points to
  std::shared_ptr<Texture> picture, grey, outline;
};

std::shared_ptr<SpriteTextures> TexturesOf(const Sprite& sprite) {
  if (!sprite.texture) sprite.texture = std::make_shared<SpriteTextures>();
  return std::static_pointer_cast<SpriteTextures>(sprite.texture);
}

// The renderer cuts fractions off: without their noise, parts that meet on a pixel's edge go on meeting there.
float Whole(float pixel) {
  const float nearest = std::round(pixel);
  return std::abs(pixel - nearest) < .01f ? nearest : pixel;
}

// The next distance from a place that ends on a whole pixel.
float OnPixel(float distance, float from, float scale) {
  return scale == 0 ? distance : (std::round(from + distance * scale) - from) / scale;
}

std::uint8_t Byte(float value) { return std::uint8_t(std::clamp(value, 0.f, 1.f) * 255 + .5f); }

// From ink over slate to a pale lilac, by how bright the pixel is.
std::uint32_t Greyed(std::uint32_t pixel) {
  const float red = float(pixel >> 16 & 255), green = float(pixel >> 8 & 255), blue = float(pixel & 255);
  const float light = (.3f * red + .59f * green + .11f * blue) / 255;
  const auto channel = [light](float ink, float pale) { return std::uint32_t(ink + (pale - ink) * light + .5f); };
  return (pixel & 0xff000000) | channel(29, 176) << 16 | channel(23, 170) << 8 | channel(56, 204);
}
SDL_Color ToSdl(Color color) { return {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a)}; }
}  // namespace

bool IsOpaque(const Sprite& sprite) {
  const auto textures = TexturesOf(sprite);
  return textures->picture && textures->picture->isOpaque;
}

Texture::Texture(SDL_Renderer* renderer, int width, int height, const std::vector<std::uint32_t>& pixels)
    : handle(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, std::max(1, width),
                               std::max(1, height))),
      width(width),
      height(height),
      isOpaque(std::all_of(pixels.begin(), pixels.end(), [](std::uint32_t pixel) { return pixel >> 24 == 255; })) {
  if (!handle) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
  if (width > 0 && height > 0) SDL_UpdateTexture(handle, nullptr, pixels.data(), width * int(sizeof pixels[0]));
  SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
}
Texture::~Texture() { SDL_DestroyTexture(handle); }

Pen::Pen(SDL_Renderer* renderer, SDL_Surface* memory) : renderer(renderer), memory(memory) {
  SDL_RendererInfo info;
  hasCard = SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_ACCELERATED;
}

std::shared_ptr<Texture> Pen::NewTexture(int width, int height, const std::vector<std::uint32_t>& pixels) const {
  const auto texture = std::make_shared<Texture>(renderer, width, height, pixels);
  if (memory) texture->soft = std::make_unique<SoftPicture>(width, height, pixels);
  return texture;
}

const Texture& Pen::MadeFrom(const Sprite& sprite, std::shared_ptr<Texture>& texture,
                             std::uint32_t (*change)(std::uint32_t)) {
  if (!texture) {
    SpritePicture picture = PaintSprite(sprite);
    if (change)
      for (std::uint32_t& pixel : picture.pixels) pixel = change(pixel);
    texture = NewTexture(picture.width, picture.height, picture.pixels);
  }
  return *texture;
}

const Texture& Pen::TextureOf(const Sprite& sprite, bool isGrey) {
  const auto textures = TexturesOf(sprite);
  return isGrey ? MadeFrom(sprite, textures->grey, Greyed) : MadeFrom(sprite, textures->picture, nullptr);
}

const Texture& Pen::OutlineOf(const Sprite& sprite) {
  return MadeFrom(sprite, TexturesOf(sprite)->outline, [](std::uint32_t pixel) { return pixel | 0xffffff; });
}

// Where pixels may be put now, with all that lies behind already there.
static SoftArea AreaInMemory(SDL_Renderer* renderer, const SDL_Surface& memory) {
  SDL_Rect view, window;
  SDL_RenderGetViewport(renderer, &view);
  SDL_RenderGetClipRect(renderer, &window);
  if (!SDL_RenderIsClipEnabled(renderer)) window = {0, 0, view.w, view.h};
  SDL_RenderFlush(renderer);
  return {.pixels = static_cast<std::uint32_t*>(memory.pixels) + view.y * memory.pitch / 4 + view.x,
          .pitch = memory.pitch / 4,
          .left = std::max(window.x, 0),
          .top = std::max(window.y, 0),
          .right = std::min(window.x + window.w, view.w),
          .bottom = std::min(window.y + window.h, view.h)};
}

void Pen::CopyInMemory(const Texture& texture, const Place& place, Vec2 corner, Vec2 size, const SDL_Rect* part) {
  // The part's box on the picture, its corners turned with it.
  const Vec2 corners[] = {corner, corner + Vec2{size.x, 0}, corner + Vec2{0, size.y}, corner + size};
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vec2 unit : corners) {
    const Vec2 at = place.Moved(unit).at;
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  const SoftArea area =
      AreaInMemory(renderer, *memory)
          .Cut(int(std::floor(low.x)), int(std::floor(low.y)), int(std::ceil(high.x)), int(std::ceil(high.y)));

  const Vec2 from = part ? Vec2{float(part->x), float(part->y)} : Vec2{};
  const Vec2 extent = part ? Vec2{float(part->w), float(part->h)} : Vec2{float(texture.width), float(texture.height)};
  const auto pointAt = [&](float x, float y) {
    const Vec2 unit = place.ToUnits({x + .5f, y + .5f}) - corner;
    return from + Vec2{unit.x / size.x, 1 - unit.y / size.y} * extent;
  };
  const Vec2 start = pointAt(0, 0);
  SoftCopy(*texture.soft,
           {.start = start,
            .right = pointAt(1, 0) - start,
            .down = pointAt(0, 1) - start,
            .partStart = from,
            .partEnd = from + extent},
           area, place.tint);
}

// Puts a texture, or a part of it, on a box that lies relative to the place: in canvas units, y up, from its corner at
// the lower left.
void Pen::Copy(const Texture& texture, const Place& place, Vec2 corner, Vec2 size, const SDL_Rect* part) {
  const Vec2 scale{std::abs(place.scale.x), std::abs(place.scale.y)};
  const bool isMirrored = place.scale.x < 0, isTurnedOver = place.scale.y < 0;
  const bool isUpright = place.angle == 0 && !isMirrored && !isTurnedOver;
  const int width = part ? part->w : texture.width, height = part ? part->h : texture.height;
  const bool hasItsSize =
      std::abs(size.x * scale.x - float(width)) < 1 && std::abs(size.y * scale.y - float(height)) < 1;
  const bool isPainted = !part && place.angle == 0 && hasItsSize;
  if (memory && !(isUpright && (isPainted || texture.isOpaque)))
    return CopyInMemory(texture, place, corner, size, part);

  if (isMirrored) corner.x = -corner.x - size.x;
  if (isTurnedOver) corner.y = -corner.y - size.y;
  SDL_FRect box{place.at.x + corner.x * scale.x, place.at.y - (corner.y + size.y) * scale.y, size.x * scale.x,
                size.y * scale.y};
  if (isPainted && !(place.isSmooth && hasCard))
    box = {std::round(box.x), std::round(box.y), float(width), float(height)};  // pixel by pixel: sharp and fast
  const SDL_Color tint = ToSdl(place.tint);
  SDL_SetTextureColorMod(texture.handle, tint.r, tint.g, tint.b);
  SDL_SetTextureAlphaMod(texture.handle, tint.a);
  const bool hidesAll = texture.isOpaque && tint.a == 255 && place.angle == 0;  // a whole ground: nothing to mix
  SDL_SetTextureBlendMode(texture.handle, hidesAll ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  if (isUpright) {
    const SDL_FRect clean{Whole(box.x), Whole(box.y), Whole(box.x + box.w) - Whole(box.x),
                          Whole(box.y + box.h) - Whole(box.y)};
    SDL_RenderCopyF(renderer, texture.handle, part, &clean);
    return;
  }
  const SDL_FPoint pivot{place.at.x - box.x, place.at.y - box.y};
  const int flip = (isMirrored ? SDL_FLIP_HORIZONTAL : 0) | (isTurnedOver ? SDL_FLIP_VERTICAL : 0);
  SDL_RenderCopyExF(renderer, texture.handle, part, &box, double(-place.angle), &pivot, SDL_RendererFlip(flip));
}

void Pen::DrawSprite(const Sprite& sprite, const Place& place, Vec2 size, Flash flash) {
  if (place.tint.a <= 0) return;
  if (size == Vec2{}) size = sprite.size;
  if (sprite.slice > 0 && size != sprite.size) return DrawSliced(sprite, place, size);
  const Vec2 stretch{size.x / sprite.size.x, size.y / sprite.size.y};
  const Vec2 whole = (sprite.size + Vec2{sprite.padding, sprite.padding} * 2) * stretch;
  const Vec2 corner = whole * -.5f - sprite.pivot * stretch;
  Copy(TextureOf(sprite, place.isGrey), place, corner, whole, nullptr);
  if (flash.strength > 0)
    Copy(OutlineOf(sprite), place.Tinted(flash.color.Faded(flash.strength)), corner, whole, nullptr);
}

void Pen::DrawSpritePart(const Sprite& sprite, const Place& place, Vec2 size, Vec2 from, Vec2 to) {
  if (place.tint.a <= 0 || to.x <= from.x || to.y <= from.y) return;
  const Texture& texture = TextureOf(sprite, place.isGrey);
  const float pixels = float(texture.width) / (sprite.size.x + 2 * sprite.padding);
  const auto start = [&](float share, float length) { return int((sprite.padding + share * length) * pixels + .5f); };
  const int left = start(from.x, sprite.size.x), top = start(1 - to.y, sprite.size.y);
  const SDL_Rect part{left, top, std::max(1, start(to.x, sprite.size.x) - left),
                      std::max(1, start(1 - from.y, sprite.size.y) - top)};
  Copy(texture, place, (from - Vec2{.5f, .5f}) * size, (to - from) * size, &part);
}

// Nine parts: the corners keep their size, the rest stretches.
void Pen::DrawSliced(const Sprite& sprite, const Place& place, Vec2 size) {
  const Texture& texture = TextureOf(sprite, place.isGrey);
  const Vec2 whole = size + Vec2{sprite.padding, sprite.padding} * 2;
  const float pixels = float(texture.width) / (sprite.size.x + 2 * sprite.padding);
  const float corner = std::min({sprite.slice + sprite.padding, whole.x / 2, whole.y / 2});
  const int cut = int((sprite.slice + sprite.padding) * pixels);
  const int sourceX[] = {0, cut, texture.width - cut, texture.width};
  const int sourceY[] = {0, cut, texture.height - cut, texture.height};
  float x[] = {0, corner, whole.x - corner, whole.x}, y[] = {0, corner, whole.y - corner, whole.y};
  if (place.angle == 0)  // parts that meet between two pixels would show a seam
    for (int i = 0; i < 4; ++i) {
      x[i] = OnPixel(x[i] - whole.x / 2, place.at.x, place.scale.x) + whole.x / 2;
      y[i] = OnPixel(y[i] - whole.y / 2, place.at.y, place.scale.y) + whole.y / 2;
    }
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < 3; ++row) {
      const SDL_Rect part{sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                          sourceY[row + 1] - sourceY[row]};
      const Vec2 boxSize{x[column + 1] - x[column], y[row + 1] - y[row]};
      if (part.w <= 0 || part.h <= 0 || boxSize.x <= 0 || boxSize.y <= 0) continue;
      Copy(texture, place, {x[column] - whole.x / 2, whole.y / 2 - y[row + 1]}, boxSize, &part);
    }
}

void Pen::DrawText(const PaintedText& text, std::shared_ptr<Texture>& texture, const Place& place) {
  if (place.tint.a <= 0 || text.width == 0) return;
  if (!texture) texture = NewTexture(text.width, text.height, text.pixels);
  const float unit = text.density;
  const Vec2 size{float(text.width) / unit, float(text.height) / unit};
  Copy(*texture, place, {-text.origin.x / unit, text.origin.y / unit - size.y}, size, nullptr);
}

void Pen::FillBox(const Place& place, Vec2 size) {
  const SDL_Color color = ToSdl(place.tint);
  if (color.a == 0) return;
  if (place.angle == 0) {
    const Vec2 box{std::abs(size.x * place.scale.x), std::abs(size.y * place.scale.y)};
    const SDL_FRect rectangle{place.at.x - box.x / 2, place.at.y - box.y / 2, box.x, box.y};
    if (memory) {
      const int left = int(rectangle.x), top = int(rectangle.y);
      const int right = left + std::max(1, int(box.x)), bottom = top + std::max(1, int(box.y));
      return SoftFill(AreaInMemory(renderer, *memory).Cut(left, top, right, bottom), place.tint);
    }
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
    SDL_RenderFillRectF(renderer, &rectangle);
    return;
  }
  const float width = std::abs(size.y * place.scale.y);
  const RibbonPoint ends[] = {{place.Moved({-size.x / 2, 0}).at, width, place.tint},
                              {place.Moved({size.x / 2, 0}).at, width, place.tint}};
  DrawRibbon(ends, 1);
}

void Pen::DrawTiles(const Sprite& sprite, const Place& place, Vec2 size, Vec2 shift) {
  const Vec2 tile = sprite.size, half = size * .5f;
  if (place.tint.a <= 0 || tile.x <= 0 || tile.y <= 0) return;
  SDL_Rect before;
  SDL_RenderGetClipRect(renderer, &before);
  const bool wasCut = SDL_RenderIsClipEnabled(renderer);
  const Vec2 reach = half * Vec2{std::abs(place.scale.x), std::abs(place.scale.y)};
  SDL_Rect box{int(std::lround(place.at.x - reach.x)), int(std::lround(place.at.y - reach.y)),
               int(std::lround(reach.x * 2)), int(std::lround(reach.y * 2))};
  if (wasCut && !SDL_IntersectRect(&box, &before, &box)) return;
  SDL_RenderSetClipRect(renderer, &box);
  const auto first = [](float shift, float tile) { return shift - std::ceil(shift / tile) * tile; };  // 0 or just below
  for (float x = first(shift.x, tile.x) - half.x; x < half.x; x += tile.x)
    for (float y = first(shift.y, tile.y) - half.y; y < half.y; y += tile.y)
      DrawSprite(sprite, place.Moved(Vec2{x, y} + tile * .5f + sprite.pivot));
  SDL_RenderSetClipRect(renderer, wasCut ? &before : nullptr);
}

void Pen::DrawRibbon(std::span<const RibbonPoint> path, float soft) {
  static auto& mesh = *new RibbonMesh;  // kept for its memory
  mesh.Clear();
  AddRibbon(mesh, path, soft);
  DrawMesh(mesh, nullptr);
}

void Pen::DrawRibbon(std::span<const RibbonPoint> path, const Sprite& sprite, float length, float shift) {
  static auto& mesh = *new RibbonMesh;
  mesh.Clear();
  const float edge = sprite.padding / (sprite.size.x + 2 * sprite.padding);
  AddRibbon(mesh, path, {.length = std::max(1.f, length), .shift = shift, .left = edge, .right = 1 - edge});
  DrawMesh(mesh, &TextureOf(sprite, false));
}

void Pen::DrawMesh(const RibbonMesh& mesh, const Texture* texture) {
  if (mesh.triangles.empty()) return;
  if (memory && !texture) return SoftFill(mesh, AreaInMemory(renderer, *memory));
  static auto& vertices = *new std::vector<SDL_Vertex>;
  vertices.clear();
  for (const RibbonVertex& vertex : mesh.vertices)
    vertices.push_back({{vertex.at.x, vertex.at.y}, ToSdl(vertex.color), {vertex.texture.x, vertex.texture.y}});
  if (texture) {
    SDL_SetTextureColorMod(texture->handle, 255, 255, 255);
    SDL_SetTextureAlphaMod(texture->handle, 255);
    SDL_SetTextureBlendMode(texture->handle, SDL_BLENDMODE_BLEND);
  }
  SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
  SDL_RenderGeometry(renderer, texture ? texture->handle : nullptr, vertices.data(), int(vertices.size()),
                     mesh.triangles.data(), int(mesh.triangles.size()));
}

void Pen::SetWindow(const PixelBox* window) {
  if (!window) {
    SDL_RenderSetClipRect(renderer, nullptr);
    return;
  }
  const SDL_Rect box{int(std::floor(window->low.x)), int(std::floor(window->low.y)),
                     std::max(0, int(std::ceil(window->high.x - window->low.x))),
                     std::max(0, int(std::ceil(window->high.y - window->low.y)))};
  SDL_RenderSetClipRect(renderer, &box);
}
