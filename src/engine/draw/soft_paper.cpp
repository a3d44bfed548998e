#include "engine/draw/soft_paper.h"

#include <SDL.h>

#include <stdexcept>

namespace {
[[noreturn]] void FailPaper(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

std::shared_ptr<SDL_Surface> NewMemory(int width, int height) {
  SDL_Surface* memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  if (!memory) FailPaper("no picture in memory");
  SDL_SetSurfaceBlendMode(memory, SDL_BLENDMODE_NONE);
  return {memory, SDL_FreeSurface};
}

SoftBox Around(Vec2 low, Vec2 high) {
  return {int(std::floor(low.x)), int(std::floor(low.y)), int(std::ceil(high.x)), int(std::ceil(high.y))};
}

// What lay over the window is gone, or the system has lost its picture.
int ForgetShown(void* shown, SDL_Event* event) {
  if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_EXPOSED)
    static_cast<SoftFrame*>(shown)->Forget();
  return 0;
}
}  // namespace

SoftPaper::SoftPaper(int width, int height) : memory(NewMemory(width, height)), surface(memory.get()) {}

SoftPaper::SoftPaper(SDL_Window* window) : window(window) {
  FollowWindow();
  SDL_AddEventWatch(ForgetShown, &frame);
}

SoftPaper::~SoftPaper() { SDL_DelEventWatch(ForgetShown, &frame); }

// The system gives a new surface with each change of its size.
void SoftPaper::FollowWindow() {
  SDL_Surface* const shown = SDL_GetWindowSurface(window);
  if (!shown) FailPaper("nothing can be drawn in the window");
  if (shown->userdata == this) return;
  shown->userdata = this;
  const std::uint32_t format = shown->format->format;
  const bool isOurKind = format == SDL_PIXELFORMAT_RGB888 || format == SDL_PIXELFORMAT_ARGB8888;
  memory = isOurKind ? nullptr : NewMemory(shown->w, shown->h);
  surface = isOurKind ? shown : memory.get();
  frame.Forget();
}

SDL_Point SoftPaper::Size() {
  if (window) FollowWindow();
  return {surface->w, surface->h};
}

void SoftPaper::Begin(const SDL_Rect& place, Color behind) {
  column = place;
  sides = behind;
  frame.Begin(column.w, column.h, behind);
  SetWindow(nullptr);
}

void SoftPaper::Finish() {
  const SoftArea whole{
      {0, 0, column.w, column.h}, static_cast<std::uint32_t*>(surface->pixels) + column.x, surface->pitch / 4};
  const bool isAllNew = frame.IsForgotten();
  if (isAllNew) SoftFill({{0, 0, surface->w, surface->h}, whole.pixels - column.x, whole.pitch}, sides);
  std::vector<SDL_Rect> changed;
  for (const SoftBox& box : frame.Paint(whole))
    changed.push_back({column.x + box.left, box.top, box.right - box.left, box.bottom - box.top});
  if (isAllNew) changed = {{0, 0, surface->w, surface->h}};
  if (window && !changed.empty()) ShowInWindow(std::move(changed));
}

void SoftPaper::ShowInWindow(std::vector<SDL_Rect> changed) {
  if (memory)
    for (SDL_Rect& box : changed) SDL_BlitSurface(memory.get(), &box, SDL_GetWindowSurface(window), &box);
  SDL_UpdateWindowSurfaceRects(window, changed.data(), int(changed.size()));
}

std::shared_ptr<SDL_Surface> SoftPaper::Picture() {
  std::uint32_t* const pixels = static_cast<std::uint32_t*>(surface->pixels) + column.x;
  SDL_Surface* const picture =
      SDL_CreateRGBSurfaceWithFormatFrom(pixels, column.w, column.h, 32, surface->pitch, surface->format->format);
  if (!picture) FailPaper("no picture");
  return {picture, [kept = memory](SDL_Surface* shown) { SDL_FreeSurface(shown); }};
}

// Most of it is what shows now: only the rest is painted anew.
std::shared_ptr<Texture> SoftPaper::PictureOf(const std::function<void()>& draw) {
  std::vector<std::uint32_t> pixels(std::size_t(column.w * column.h));
  for (int y = 0; y < column.h; ++y) {
    const std::uint32_t* const row =
        static_cast<std::uint32_t*>(surface->pixels) + std::ptrdiff_t(surface->pitch / 4) * y + column.x;
    std::copy(row, row + column.w, &pixels[std::size_t(column.w * y)]);
  }
  const SoftFrame shown = frame;
  frame.Begin(column.w, column.h, sides);
  SetWindow(nullptr);
  draw();
  frame.Paint({{0, 0, column.w, column.h}, pixels.data(), column.w});
  frame = shown;
  constexpr std::uint32_t kOpaque = 0xff000000;  // a window's own pixels have no alpha
  for (std::uint32_t& pixel : pixels) pixel |= kOpaque;
  return NewTexture(column.w, column.h, pixels);
}

bool SoftPaper::MayFade() const {
  return column.w * column.h <= 1'500'000;
}  // more pixels take longer than a frame has

std::shared_ptr<Texture> SoftPaper::NewTexture(int width, int height, std::span<const std::uint32_t> pixels) {
  const auto picture = std::make_shared<SoftPicture>(width, height, pixels);
  return std::make_shared<Texture>(Texture{width, height, picture->isOpaque, nullptr, {}, picture});
}

void SoftPaper::SetWindow(const SDL_Rect* box) {
  cut = {0, 0, column.w, column.h};
  if (box) cut = cut.Cut({box->x, box->y, box->x + box->w, box->y + box->h});
}

void SoftPaper::Copy(const Texture& texture, const PlacedBox& where, const SDL_Rect* part) {
  const auto& [place, corner, size] = where;
  // The part's box on the picture, its corners turned with it.
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vec2 unit : {corner, corner + Vec2{size.x, 0}, corner + Vec2{0, size.y}, corner + size}) {
    const Vec2 at = place.Moved(unit).at;
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  const SoftBox box = cut.Cut(Around(low, high));
  if (box.IsEmpty()) return;

  const Vec2 pixels{float(texture.width), float(texture.height)};
  const bool hasItsSize = where.Measures(texture.width, texture.height);
  if (where.IsUpright() && !part && (hasItsSize || texture.isOpaque)) {  // on whole pixels: that is sharper and faster
    const Vec2 from{std::round(low.x), std::round(low.y)};
    const Vec2 to = hasItsSize ? from + pixels : Vec2{std::round(high.x), std::round(high.y)};
    const Vec2 step{pixels.x / (to.x - from.x), pixels.y / (to.y - from.y)};
    const SoftMapping whole{(Vec2{.5f, .5f} - from) * step, {step.x, 0}, {0, step.y}, {}, pixels};
    return frame.Add({cut.Cut(Around(from, to)), place.tint, texture.inMemory, whole, nullptr});
  }
  const Vec2 start = part ? Vec2{float(part->x), float(part->y)} : Vec2{};
  const Vec2 extent = part ? Vec2{float(part->w), float(part->h)} : pixels;
  const auto pointAt = [&](float x, float y) {
    const Vec2 unit = place.ToUnits({x + .5f, y + .5f}) - corner;
    return start + Vec2{unit.x / size.x, 1 - unit.y / size.y} * extent;
  };
  // Steps don't come from the difference of two points: over a high screen's rows its rounding would add up to a gap.
  const Place steps{.scale = place.scale, .angle = place.angle};
  const auto stepOf = [&](Vec2 pixel) {
    const Vec2 unit = steps.ToUnits(pixel);
    return Vec2{unit.x / size.x, -unit.y / size.y} * extent;
  };
  const SoftMapping turned{pointAt(0, 0), stepOf({1, 0}), stepOf({0, 1}), start, start + extent};
  frame.Add({box, place.tint, texture.inMemory, turned, nullptr});
}

void SoftPaper::Fill(const SDL_FRect& box, Color color) {
  const auto whole = [](float pixels) { return int(std::round(pixels)); };  // as of pictures: both must meet
  const int left = whole(box.x), top = whole(box.y);
  const int right = std::max(left + 1, whole(box.x + box.w)), bottom = std::max(top + 1, whole(box.y + box.h));
  frame.Add({.box = cut.Cut({left, top, right, bottom}), .tint = color});
}

void SoftPaper::Fill(const RibbonMesh& mesh, const Texture* texture) {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const RibbonVertex& vertex : mesh.vertices) {
    low = {std::min(low.x, vertex.at.x), std::min(low.y, vertex.at.y)};
    high = {std::max(high.x, vertex.at.x), std::max(high.y, vertex.at.y)};
  }
  const SoftBox box = cut.Cut(Around(low, high));
  if (box.IsEmpty()) return;
  const auto picture = texture ? texture->inMemory : nullptr;
  frame.Add({.box = box, .picture = picture, .mesh = std::make_shared<RibbonMesh>(mesh)});
}
