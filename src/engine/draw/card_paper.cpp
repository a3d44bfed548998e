/*
 * Gathers pictures, boxes and ribbons as triangles and hands them to SDL's renderer when a frame
 * or an offscreen picture ends. Copy and Fill add corners through BeginShape, which opens a new
 * batch when texture, blending or window change; DrawAll draws the batches in order and empties
 * the lists. Small pictures share sheets, larger ones have a texture each. When a picture on a
 * sheet ends, its box is free for others only after DrawAll, since waiting triangles may still
 * show it.
 */
#include "engine/draw/card_paper.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/draw/box_rows.h"

namespace {
// The renderer cuts fractions off: without their noise, parts that meet on a pixel's edge go on meeting there.
float Whole(float pixel) {
  // 99.996 becomes 100, where cutting would have given 99; 99.5 stays as it is.
  const float nearest = std::nearbyint(pixel);
  return std::abs(pixel - nearest) < .01f ? nearest : pixel;
}

SDL_Color ToSdl(Color color) {
  // Adding a half before the cut rounds: .5 gives 128, and 1 still gives 255.
  const auto byte = [](float value) { return std::uint8_t(std::clamp(value, 0.f, 1.f) * 255 + .5f); };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

bool IsOpaque(std::span<const std::uint32_t> pixels) {
  return std::ranges::all_of(pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

// From the picture's own first pixel, so that one turned over meets its neighbours where the other one does.
void SetOnPixels(float& start, float& end, int length) {
  // With a length of 5, a way from 10.4 to 5.3 becomes 10 to 5: the direction stays and the extent
  // is exact.
  const bool isTurnedOver = end < start;
  start = std::round(start);
  end = start + float(isTurnedOver ? -length : length);
}

// In pixels. A home screen or a battle needs a sheet or two. Had each of them two small ones, the card would change
// between them thirty times a picture.
constexpr int kSheetWidth = 2048, kSheetHeight = 4096;
constexpr std::size_t kManySheets = 3;  // of 32 MB

// Grounds have textures of their own. The castle's wall, as wide as the screen, stands in the midst of small pictures.
bool FitsOnSheet(int width, int height) {
  constexpr int kWidest = 1024, kLargest = 512 * 512;
  // 1024 by 256 just fits. 600 by 600 is narrow enough, but its 360,000 pixels are more than the
  // 262,144 allowed.
  return std::max(width, height) <= kWidest && width * height <= kLargest;
}

int SheetHeight(SDL_Renderer* renderer) {
  SDL_RendererInfo card{};
  SDL_GetRendererInfo(renderer, &card);
  // 0, which also stays there when SDL gives no answer, counts as no limit.
  return card.max_texture_height > 0 ? std::min(kSheetHeight, card.max_texture_height) : kSheetHeight;
}
}  // namespace

// When a picture ends, its box goes into left, and room still counts it as taken. TakeBack, called
// once nothing waits to be drawn, makes it free.
struct CardPaper::Sheet {
  std::shared_ptr<SDL_Texture> texture;
  BoxRows room;
  std::vector<SDL_Rect> left;  // what waits to be drawn may still show them

  void TakeBack() {
    for (const SDL_Rect& box : left) room.GiveBack({box.x, box.y}, box.w);
    left.clear();
  }
};

CardPaper::CardPaper(std::shared_ptr<SDL_Renderer> card)
    : renderer(std::move(card)), sheetHeight(SheetHeight(renderer.get())) {}

// One pixel as a share of what the texture lies on.
Vec2 CardPaper::PixelShare(const Texture& texture) const {
  if (texture.IsOnSheet()) return {1.f / kSheetWidth, 1.f / float(sheetHeight)};
  // An empty texture may have a width or height of 0; the 1 keeps the division possible.
  return {1.f / float(std::max(1, texture.width)), 1.f / float(std::max(1, texture.height))};
}

SDL_Point CardPaper::Size() {
  SDL_Point size{};
  SDL_GetRendererOutputSize(renderer.get(), &size.x, &size.y);
  return size;
}

void CardPaper::Begin(const SDL_Rect& place, Color behind) {
  column = place;
  SDL_RenderSetViewport(renderer.get(), &column);
  const SDL_Color color = ToSdl(behind);
  SDL_SetRenderDrawColor(renderer.get(), color.r, color.g, color.b, color.a);
  // SDL clears the whole target and not just the viewport, so what lies beside the column gets
  // this colour too.
  SDL_RenderClear(renderer.get());
}

void CardPaper::Finish() {
  DrawAll();
  SDL_RenderPresent(renderer.get());
  SDL_RenderSetViewport(renderer.get(), nullptr);  // between frames SDL tells by it where fingers are
}

std::shared_ptr<SDL_Surface> CardPaper::Picture() {
  const std::shared_ptr<SDL_Surface> picture(
      SDL_CreateRGBSurfaceWithFormat(0, column.w, column.h, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  if (picture &&
      SDL_RenderReadPixels(renderer.get(), &column, SDL_PIXELFORMAT_ARGB8888, picture->pixels, picture->pitch) == 0)
    return picture;
  throw std::runtime_error(std::string("no picture: ") + SDL_GetError());
}

// SDL destroys a renderer's textures along with it, and a texture may be held longer than that.
// The weak pointer tells whether the renderer is still there without keeping it alive.
std::shared_ptr<SDL_Texture> CardPaper::Own(SDL_Texture* texture) const {
  return {texture, [owner = std::weak_ptr(renderer)](SDL_Texture* ended) {
            if (!owner.expired()) SDL_DestroyTexture(ended);  // else the renderer took it along
          }};
}

std::shared_ptr<Texture> CardPaper::PictureOf(const std::function<void()>& draw) {
  SDL_Texture* const texture =
      SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, column.w, column.h);
  if (!texture) return nullptr;
  // Owned before the next step can fail: if the target is refused, the early return destroys the
  // texture.
  const std::shared_ptr<SDL_Texture> held = Own(texture);
  if (SDL_SetRenderTarget(renderer.get(), texture) != 0) return nullptr;
  // On a ground of alpha 255 blending leaves 255, so the picture may be called opaque below.
  SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
  SDL_RenderClear(renderer.get());
  draw();
  // Before the target is set back, or the waiting triangles would land on the screen instead of in
  // the picture.
  DrawAll();
  SDL_SetRenderTarget(renderer.get(), nullptr);
  return std::make_shared<Texture>(Texture{column.w, column.h, true, held});
}

std::shared_ptr<SDL_Texture> CardPaper::NewOne(int width, int height) const {
  SDL_Texture* texture =
      SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
  if (!texture) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return Own(texture);
}

std::shared_ptr<Texture> CardPaper::NewTexture(int width, int height, std::span<const std::uint32_t> pixels) {
  const bool isEmpty = width <= 0 || height <= 0;
  // NewOnSheet reads the first and last pixel of each row, so an empty picture must not get there.
  // It keeps its size on paper and gets a texture of one pixel.
  if (!isEmpty && FitsOnSheet(width, height)) return NewOnSheet(width, height, pixels);
  const std::shared_ptr<SDL_Texture> texture = NewOne(std::max(1, width), std::max(1, height));
  if (!isEmpty) SDL_UpdateTexture(texture.get(), nullptr, pixels.data(), width * int(sizeof pixels[0]));
  return std::make_shared<Texture>(Texture{width, height, IsOpaque(pixels), texture});
}

std::shared_ptr<Texture> CardPaper::NewOnSheet(int width, int height, std::span<const std::uint32_t> pixels) {
  const SDL_Point whole{width + 2, height + 2};
  std::optional<SDL_Point> corner;
  std::shared_ptr<Sheet> sheet;
  // Earlier sheets are asked first, so their gaps fill up before another sheet is added.
  for (std::size_t i = 0; !corner; ++i) {
    if (i == sheets.size())
      sheets.push_back(std::make_shared<Sheet>(NewOne(kSheetWidth, sheetHeight), BoxRows{kSheetWidth, sheetHeight}));
    sheet = sheets[i];
    corner = sheet->room.Take(whole.x, whole.y);
  }
  // Its edge is there twice: a card that stretches it mixes in what lies next to it.
  std::vector<std::uint32_t> framed;
  framed.reserve(std::size_t(whole.x * whole.y));
  // One row and one column more on each side, with y held inside the picture: a picture of 1 by 1
  // becomes 3 by 3 of the same pixel.
  for (int y = -1; y <= height; ++y) {
    const auto row = pixels.subspan(std::size_t(std::clamp(y, 0, height - 1) * width), std::size_t(width));
    framed.push_back(row.front());
    framed.insert(framed.end(), row.begin(), row.end());
    framed.push_back(row.back());
  }
  const SDL_Rect box{corner->x, corner->y, whole.x, whole.y};
  SDL_UpdateTexture(sheet->texture.get(), &box, framed.data(), whole.x * int(sizeof pixels[0]));
  // The pointer is the sheet's own texture, so ending it must not destroy anything: the deleter
  // only notes the box. The sheet it captures keeps the texture alive as long as a picture lies
  // there.
  const std::shared_ptr<SDL_Texture> held(sheet->texture.get(),
                                          [sheet, box](SDL_Texture*) { sheet->left.push_back(box); });
  // The corner is that of the picture itself, one pixel inside its border.
  return std::make_shared<Texture>(Texture{width, height, IsOpaque(pixels), held, {box.x + 1, box.y + 1}});
}

bool CardPaper::HasManySheets() const { return sheets.size() >= kManySheets; }

// Counts for shapes begun from now on. Batches keep the window they were opened with.
void CardPaper::SetWindow(const SDL_Rect* box) { window = box ? std::optional(*box) : std::nullopt; }

void CardPaper::DrawAll() {
  batches.push_back({.corners = corners.size(), .triangles = triangles.size()});  // where the last one ends
  // The closing entry is not drawn. Without shapes it is the only one, and the loop does nothing.
  for (std::size_t i = 0; i + 1 < batches.size(); ++i) {
    const Batch &batch = batches[i], &next = batches[i + 1];
    SDL_SetTextureBlendMode(batch.texture.get(), batch.hidesAll ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_RenderSetClipRect(renderer.get(), batch.window ? &*batch.window : nullptr);
    SDL_RenderGeometry(renderer.get(), batch.texture.get(), &corners[batch.corners], int(next.corners - batch.corners),
                       &triangles[batch.triangles], int(next.triangles - batch.triangles));
  }
  SDL_RenderSetClipRect(renderer.get(), nullptr);
  // This must come before the sheets are tidied. A batch can be the last to hold a picture, and
  // dropping it puts the box into its sheet's left, from where TakeBack frees it in the same go.
  batches.clear();
  corners.clear();
  triangles.clear();
  std::erase_if(sheets, [](const auto& sheet) {
    sheet->TakeBack();
    return sheet->room.IsEmpty();
  });
}

// Pictures on one sheet have the same raw pointer, so they share a batch. The batch holds only the
// first of them; the boxes of others that end before DrawAll are kept by their sheet's left.
int CardPaper::BeginShape(const std::shared_ptr<SDL_Texture>& texture, bool hidesAll) {
  const auto isSame = [&](const Batch& last) {
    const bool hasWindow =
        last.window.has_value() == window.has_value() && (!window || SDL_RectEquals(&*last.window, &*window));
    return last.texture.get() == texture.get() && last.hidesAll == hidesAll && hasWindow;
  };
  if (batches.empty() || !isSame(batches.back()))
    batches.push_back({texture, hidesAll, window, corners.size(), triangles.size()});
  // To be asked before the shape adds its corners. If the batch began at corner 400 and 460 are
  // stored, the new shape starts at 60, for DrawAll hands SDL the corners from the batch's
  // beginning.
  return int(corners.size() - batches.back().corners);
}

void CardPaper::AddBox(int first) {
  triangles.resize(triangles.size() + 6);  // once: a battle has a thousand boxes
  int* next = &triangles.back() - 5;
  // Two triangles that share a diagonal, over corners given in turn around the box: a first of 4
  // makes 4, 5, 6 and 4, 6, 7.
  for (const int corner : {0, 1, 2, 0, 2, 3}) *next++ = first + corner;
}

void CardPaper::Copy(const Texture& texture, const PlacedBox& where, const SDL_Rect* part) {
  const auto& [place, corner, size] = where;
  const SDL_Color tint = ToSdl(place.tint);
  // A whole ground has nothing to mix. Smaller ones are drawn in one go with their neighbours, which have.
  const bool hidesAll = texture.isOpaque && !texture.IsOnSheet() && tint.a == 255 && place.angle == 0;
  const int first = BeginShape(texture.ofCard, hidesAll);

  SDL_Rect shown{0, 0, texture.width, texture.height};
  // A part that reaches past the picture is cut to it; on a sheet the surplus would show a
  // neighbour.
  if (part) SDL_IntersectRect(part, &shown, &shown);
  const Vec2 pixel = PixelShare(texture);
  const Vec2 from = Vec2{float(texture.corner.x + shown.x), float(texture.corner.y + shown.y)} * pixel;
  const Vec2 to = from + Vec2{float(shown.w), float(shown.h)} * pixel;
  corners.resize(corners.size() + 4);
  SDL_Vertex* next = &corners.back() - 3;
  const auto add = [&](Vec2 pixel, float x, float y) { *next++ = {{pixel.x, pixel.y}, tint, {x, y}}; };

  if (place.angle == 0) {
    // Places count y upwards, pixels downwards. With at.y 100, corner.y 0, size.y 20 and a scale
    // of 2 the upper edge lies at 60, and the end comes out at 100.
    Vec2 start{place.at.x + corner.x * place.scale.x, place.at.y - (corner.y + size.y) * place.scale.y};
    Vec2 end = start + size * place.scale;
    if (!part && !place.isSmooth && where.Measures(texture.width, texture.height)) {  // pixel by pixel: sharp
      SetOnPixels(start.x, end.x, texture.width);
      SetOnPixels(start.y, end.y, texture.height);
    }
    add({Whole(start.x), Whole(start.y)}, from.x, from.y);
    add({Whole(end.x), Whole(start.y)}, to.x, from.y);
    add({Whole(end.x), Whole(end.y)}, to.x, to.y);
    add({Whole(start.x), Whole(end.y)}, from.x, to.y);
  } else {
    // The steps on the screen for one unit to the right and one up, already turned. They still
    // have y upwards; pixelAt turns it over last, so the angle keeps its sense.
    const Vec2 right = Vec2{place.scale.x, 0}.Turned(place.angle), up = Vec2{0, place.scale.y}.Turned(place.angle);
    const auto pixelAt = [&](Vec2 unit) {
      const Vec2 way = right * unit.x + up * unit.y;
      return Vec2{place.at.x + way.x, place.at.y - way.y};
    };
    // Upper left first and then clockwise, as in the straight case, because the texture's shares
    // are given in that order.
    add(pixelAt(corner + Vec2{0, size.y}), from.x, from.y);
    add(pixelAt(corner + size), to.x, from.y);
    add(pixelAt(corner + Vec2{size.x, 0}), to.x, to.y);
    add(pixelAt(corner), from.x, to.y);
  }
  AddBox(first);
}

// Plain colours are drawn in one go with the pictures around them: as parts of a white one.
const Texture& CardPaper::White() {
  // Made when first needed and then held by the paper, so the sheet it lies on stays as well. Its
  // border is white too, so stretching it mixes in no other colour.
  if (!white) white = NewTexture(1, 1, std::array{0xffffffffu});
  return *white;
}

void CardPaper::Fill(const SDL_FRect& box, Color color) {
  const Vec2 size{box.w, box.h};
  // The box starts at its upper left corner, but Copy builds upwards from the lower left, hence y
  // + h. Being smooth, it keeps its fractions instead of being set to the white picture's single
  // pixel.
  Copy(White(), {{.at = {box.x, box.y + box.h}, .scale = {1, 1}, .tint = color, .isSmooth = true}, {}, size}, nullptr);
}

void CardPaper::Fill(const RibbonMesh& mesh, const Texture* texture) {
  const Texture& picture = texture ? *texture : White();
  const int first = BeginShape(picture.ofCard, false);
  // Of the picture, as shares of what it lies on.
  const Vec2 corner = Vec2{float(picture.corner.x), float(picture.corner.y)} * PixelShare(picture);
  const Vec2 size = Vec2{float(picture.width), float(picture.height)} * PixelShare(picture);
  for (const auto& [at, color, share] : mesh.vertices) {
    // A share of .5 in a picture 100 wide whose corner is at 301 lies at 351 on the sheet, here
    // already divided by the sheet's width.
    const Vec2 there = corner + share * size;
    corners.push_back({{at.x, at.y}, ToSdl(color), {there.x, there.y}});
  }
  // The mesh counts from its own first corner, the batch from its own.
  for (const int next : mesh.triangles) triangles.push_back(first + next);
}
