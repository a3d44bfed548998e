#include "engine/draw/card_paper.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

namespace {
// The renderer cuts fractions off: without their noise, parts that meet on a pixel's edge go on meeting there.
float Whole(float pixel) {
  const float nearest = std::round(pixel);
  return std::abs(pixel - nearest) < .01f ? nearest : pixel;
}

SDL_Color ToSdl(Color color) {
  const auto byte = [](float value) { return std::uint8_t(std::clamp(value, 0.f, 1.f) * 255 + .5f); };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}
}  // namespace

SDL_Point CardPaper::Size() {
  SDL_Point size{};
  SDL_GetRendererOutputSize(renderer.get(), &size.x, &size.y);
  return size;
}

void CardPaper::Begin(const SDL_Rect& column, Color behind) {
  SDL_RenderSetViewport(renderer.get(), &column);  // each time: SDL forgets it when the window changes
  const SDL_Color color = ToSdl(behind);
  SDL_SetRenderDrawColor(renderer.get(), color.r, color.g, color.b, color.a);
  SDL_RenderClear(renderer.get());
}

void CardPaper::Finish() { SDL_RenderPresent(renderer.get()); }

std::shared_ptr<SDL_Surface> CardPaper::Picture() {
  SDL_Rect column;
  SDL_RenderGetViewport(renderer.get(), &column);
  const std::shared_ptr<SDL_Surface> picture(
      SDL_CreateRGBSurfaceWithFormat(0, column.w, column.h, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  if (picture &&
      SDL_RenderReadPixels(renderer.get(), nullptr, SDL_PIXELFORMAT_ARGB8888, picture->pixels, picture->pitch) == 0)
    return picture;
  throw std::runtime_error(std::string("no picture: ") + SDL_GetError());
}

std::shared_ptr<SDL_Texture> CardPaper::Own(SDL_Texture* texture) const {
  return {texture, [owner = std::weak_ptr(renderer)](SDL_Texture* ended) {
            if (!owner.expired()) SDL_DestroyTexture(ended);  // else the renderer took it along
          }};
}

std::shared_ptr<Texture> CardPaper::Shown(const std::function<void()>& draw) {
  SDL_Rect column;
  SDL_RenderGetViewport(renderer.get(), &column);
  SDL_Texture* const texture =
      SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, column.w, column.h);
  if (!texture) return nullptr;
  const std::shared_ptr<SDL_Texture> held = Own(texture);
  if (SDL_SetRenderTarget(renderer.get(), texture) != 0) return nullptr;
  SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
  SDL_RenderClear(renderer.get());
  draw();
  SDL_SetRenderTarget(renderer.get(), nullptr);
  return std::make_shared<Texture>(Texture{column.w, column.h, true, held, nullptr});
}

std::shared_ptr<Texture> CardPaper::NewTexture(int width, int height, std::span<const std::uint32_t> pixels) {
  SDL_Texture* texture = SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           std::max(1, width), std::max(1, height));
  if (!texture) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
  const std::shared_ptr<SDL_Texture> held = Own(texture);
  if (width > 0 && height > 0) SDL_UpdateTexture(texture, nullptr, pixels.data(), width * int(sizeof pixels[0]));
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  const bool isOpaque = std::ranges::all_of(pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
  return std::make_shared<Texture>(Texture{width, height, isOpaque, held, nullptr});
}

void CardPaper::SetWindow(const SDL_Rect* window) { SDL_RenderSetClipRect(renderer.get(), window); }

void CardPaper::Copy(const Texture& texture, const PlacedBox& where, const SDL_Rect* part) {
  const auto& [place, corner, size] = where;
  const Vec2 scale{std::abs(place.scale.x), std::abs(place.scale.y)};
  const bool isMirrored = place.scale.x < 0, isTurnedOver = place.scale.y < 0;
  const Vec2 from{isMirrored ? -corner.x - size.x : corner.x, isTurnedOver ? -corner.y - size.y : corner.y};
  SDL_FRect box{place.at.x + from.x * scale.x, place.at.y - (from.y + size.y) * scale.y, size.x * scale.x,
                size.y * scale.y};
  const bool isPainted = !part && place.angle == 0 && where.Measures(texture.width, texture.height);
  if (isPainted && !place.isSmooth)  // pixel by pixel: sharp
    box = {std::round(box.x), std::round(box.y), float(texture.width), float(texture.height)};

  SDL_Texture* const handle = texture.ofCard.get();
  const SDL_Color tint = ToSdl(place.tint);
  SDL_SetTextureColorMod(handle, tint.r, tint.g, tint.b);
  SDL_SetTextureAlphaMod(handle, tint.a);
  const bool hidesAll = texture.isOpaque && tint.a == 255 && place.angle == 0;  // a whole ground: nothing to mix
  SDL_SetTextureBlendMode(handle, hidesAll ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  if (where.IsUpright()) {
    const SDL_FRect clean{Whole(box.x), Whole(box.y), Whole(box.x + box.w) - Whole(box.x),
                          Whole(box.y + box.h) - Whole(box.y)};
    SDL_RenderCopyF(renderer.get(), handle, part, &clean);
    return;
  }
  const SDL_FPoint pivot{place.at.x - box.x, place.at.y - box.y};
  const int flip = (isMirrored ? SDL_FLIP_HORIZONTAL : 0) | (isTurnedOver ? SDL_FLIP_VERTICAL : 0);
  SDL_RenderCopyExF(renderer.get(), handle, part, &box, double(-place.angle), &pivot, SDL_RendererFlip(flip));
}

void CardPaper::Fill(const SDL_FRect& box, Color color) {
  const SDL_Color ink = ToSdl(color);
  SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(renderer.get(), ink.r, ink.g, ink.b, ink.a);
  SDL_RenderFillRectF(renderer.get(), &box);
}

void CardPaper::Fill(const RibbonMesh& mesh, const Texture* texture) {
  static auto& vertices = *new std::vector<SDL_Vertex>;  // kept for its memory
  vertices.clear();
  for (const RibbonVertex& vertex : mesh.vertices)
    vertices.push_back({{vertex.at.x, vertex.at.y}, ToSdl(vertex.color), {vertex.texture.x, vertex.texture.y}});
  SDL_Texture* const handle = texture ? texture->ofCard.get() : nullptr;
  if (handle) {
    SDL_SetTextureColorMod(handle, 255, 255, 255);
    SDL_SetTextureAlphaMod(handle, 255);
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_BLEND);
  }
  SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_BLEND);
  SDL_RenderGeometry(renderer.get(), handle, vertices.data(), int(vertices.size()), mesh.triangles.data(),
                     int(mesh.triangles.size()));
}
