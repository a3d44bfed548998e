#include "engine/draw/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/draw/pen.h"
#include "engine/draw/screenshot.h"
#include "engine/draw/view.h"
#include "engine/draw/window_icon.h"

namespace {
constexpr char kTitle[] = "Fellmarch";
const Color kBehindAll = {.r = .11f, .g = .09f, .b = .22f};
constexpr float kWidestShape = 9 / 16.f;  // width to height

Screen* openScreen = nullptr;

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }
}  // namespace

Screen::Screen(ScreenOptions options) : anyShape(options.anyShape) {
  if (options.inWindow) OpenWindow(options);
  if (!renderer) OpenMemory(options.width, options.height);
  FollowSize();
  if (window && !options.icon.empty()) SetWindowIcon(window, options.icon);
  openScreen = this;
}

Screen::~Screen() {
  if (openScreen == this) openScreen = nullptr;
  ForgetSpriteTextures();
  SDL_DestroyRenderer(renderer);
  if (memory) SDL_FreeSurface(memory);
  if (window) SDL_DestroyWindow(window);
}

void Screen::OpenWindow(const ScreenOptions& options) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)
    window = SDL_CreateWindow(kTitle, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window) {
    Log(std::string("no window: ") + SDL_GetError());
    return;
  }
  if (!options.software)
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
  if (!renderer) Fail("no renderer");
}

void Screen::OpenMemory(int width, int height) {
  memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  if (!memory) Fail("no picture in memory");
  renderer = SDL_CreateSoftwareRenderer(memory);
  if (!renderer) Fail("no renderer");
}

void Screen::FollowSize() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer, &width, &height);
  if (width <= 0 || height <= 0) return;
  const int widest = anyShape ? width : int(std::lround(float(height) * kWidestShape));
  const int used = std::min(width, widest), side = (width - used) / 2;
  const SDL_Rect column{side, 0, used, height};
  SDL_RenderSetViewport(renderer, &column);  // each time: SDL forgets it when the window changes
  View::side = float(side);
  const Vec2 pixels{float(used), float(height)};
  if (pixels == View::pixels) return;
  View::pixels = pixels;
  SetSpriteDensity(View::PixelsInUnit());
}

void Screen::Draw() {
  FollowSize();
  SDL_SetRenderDrawColor(renderer, std::uint8_t(kBehindAll.r * 255), std::uint8_t(kBehindAll.g * 255),
                         std::uint8_t(kBehindAll.b * 255), 255);
  SDL_RenderClear(renderer);
  list.Collect();
  Pen pen(renderer, memory);
  int currentWindow = -1;
  for (const DrawItem& item : list.Seen()) {
    if (item.window != currentWindow) {
      pen.SetWindow(list.WindowOf(item));
      currentWindow = item.window;
    }
    Guarded("drawing", [&] { item.visual->Draw(pen, item.place); });
  }
  pen.SetWindow(nullptr);
  SDL_RenderPresent(renderer);
}

// What was painted once is there for good: drawing it again beside the picture takes no time.
bool Screen::PaintAhead(const Object& shown, float milliseconds) {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<float, std::milli>(milliseconds);
  list.Collect(shown);
  Pen pen(renderer, memory);
  for (const DrawItem& item : list.Items()) {
    if (Clock::now() >= end) return false;
    Place aside = item.place;
    aside.at = View::pixels * -10;
    aside.tint.a = 1;
    Guarded("painting", [&] { item.visual->Draw(pen, aside); });
  }
  return true;
}

void Screen::SavePicture(const std::string& file) {
  Draw();
  SDL_Surface* picture = memory;
  if (!picture) {  // what the window shows
    picture = SDL_CreateRGBSurfaceWithFormat(0, int(View::pixels.x), int(View::pixels.y), 32, SDL_PIXELFORMAT_ARGB8888);
    if (!picture || SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, picture->pixels, picture->pitch))
      Fail("no picture");
  }
  const int failed = IMG_SavePNG(picture, file.c_str());
  if (!memory) SDL_FreeSurface(picture);
  if (failed) Fail("can't write " + file);
}

void SaveScreenshot(const std::string& file) {
  if (!openScreen) throw std::runtime_error("there is no screen");
  openScreen->SavePicture(file);
}

std::string PictureAsJpeg(const std::string& file) {
  constexpr int kQuality = 75, kHeadBytes = 4096;
  SDL_Surface* picture = IMG_Load(file.c_str());
  if (!picture) return "";
  std::string jpeg(std::size_t(picture->w * picture->h * 3 + kHeadBytes), '\0');
  SDL_RWops* into = SDL_RWFromMem(jpeg.data(), int(jpeg.size()));
  jpeg.resize(IMG_SaveJPG_RW(picture, into, 0, kQuality) == 0 ? std::size_t(SDL_RWtell(into)) : 0);
  SDL_RWclose(into);
  SDL_FreeSurface(picture);
  return jpeg;
}
