#include "engine/draw/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/draw/card_paper.h"
#include "engine/draw/drawn_sprites.h"
#include "engine/draw/drawn_texts.h"
#include "engine/draw/pen.h"
#include "engine/draw/png.h"
#include "engine/draw/screen_change.h"
#include "engine/draw/screenshot.h"
#include "engine/draw/soft_paper.h"
#include "engine/draw/view.h"
#include "engine/draw/wide_screen.h"
#include "engine/draw/window_icon.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/paint/grounds.h"
#include "engine/paint/large_sprites.h"
#include "engine/platform/graphics.h"

namespace {
constexpr char kTitle[] = "Fellmarch";
const Color kBehindAll = {.r = .11f, .g = .09f, .b = .22f};
constexpr double kFade = .1;       // seconds from one screen to the next
constexpr double kResizing = .25;  // seconds after a change of size in which the next one may come

Screen* openScreen = nullptr;

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

std::unique_ptr<Paper> TakeCard(SDL_Window* window) {
  const std::shared_ptr<SDL_Renderer> renderer(
      SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC), SDL_DestroyRenderer);
  if (!renderer || !IsCard(renderer.get())) return nullptr;
  return std::make_unique<CardPaper>(renderer);
}

// Hidden until it is known who draws in it.
SDL_Window* NewWindow(const ScreenOptions& options) {
  return SDL_CreateWindow(kTitle, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
}
}  // namespace

Screen::Screen(ScreenOptions options) : ownLand(options.land) {
  PrepareMemoryForPictures();
  if (options.inWindow) OpenWindow(options);
  if (!paper) paper = std::make_unique<SoftPaper>(options.width, options.height);
  FollowSize();
  if (window && !options.icon.empty()) SetWindowIcon(window, options.icon);
  openScreen = this;
}

Screen::~Screen() {
  if (openScreen == this) openScreen = nullptr;
  ForgetSpriteTextures();
  ForgetDrawnTexts();
  paper = nullptr;
  if (window) SDL_DestroyWindow(window);
}

void Screen::OpenWindow(const ScreenOptions& options) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) window = NewWindow(options);
  if (!window) {
    Log(std::string("no window: ") + SDL_GetError());
    return;
  }
  if (!options.software && MayHaveCard()) paper = TakeCard(window);
  if (!paper) {
    SDL_DestroyWindow(window);  // it may have been made for a card
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    window = NewWindow(options);
    if (!window) Fail("no window");
    paper = std::make_unique<SoftPaper>(window);
  }
  SDL_ShowWindow(window);
}

void Screen::FollowSize() {
  const auto [width, height] = paper->Size();
  if (width <= 0 || height <= 0) return;
  const auto widthOf = [&](float shape) {
    return ownLand ? width - 2 * *ownLand : std::min(width, int(std::lround(float(height) * shape)));
  };
  const int used = widthOf(WideScreen::Widest()), land = ownLand.value_or((widthOf(WideScreen::Shown()) - used) / 2);
  const int shown = used + 2 * land, side = (width - shown) / 2;
  column = {side, 0, shown, height};
  View::side = float(side);
  View::across = float(used);
  const Vec2 pixels{float(shown), float(height)};
  // While a player drags the window's edge, sprites are stretched: to paint all of them for each size takes too long.
  // For the same reason all scenes share those of the largest.
  if (std::exchange(View::pixels, pixels) != pixels && openScreen == this) resized = Time::real;
  if (Time::Reached(Time::real, resized + kResizing))
    SetSpriteDensity(View::PixelsInUnit() * float(widthOf(WideScreen::kWide)) / float(used));
  SetGroundSize(View::Height(), widthOf(WideScreen::kUsual) < width);  // in all scenes, or each would paint its own
}

void Screen::Draw() {
  FollowSize();
  if (std::exchange(scene, SceneName()) != SceneName()) {
    // What both scenes show keeps whole sheets in the memory, however little else still lies there.
    if (paper->HasManySheets()) {
      ForgetSmallSprites();
      ForgetDrawnTexts();
    }
    GiveBackMemoryOfPictures();
  }
  paper->Begin(column, kBehindAll);
  DrawAll();
  paper->Finish();
  drawn = Time::real;
  ForgetUnseenSprites();
}

void Screen::DrawAll() {
  list.Collect();
  Pen pen(*paper);
  int currentWindow = -1;
  for (const DrawItem& item : list.Seen()) {
    if (item.window != currentWindow) {
      pen.SetWindow(list.WindowOf(item));
      currentWindow = item.window;
    }
    Guarded("drawing", [&] { item.visual->Draw(pen, item.place); });
  }
  paper->SetWindow(nullptr);
  DrawBefore();
}

void Screen::DrawBefore() {
  if (!before) return;
  const double left = 1 - (Time::real + double(Time::realFrame) - changed) / kFade;  // the first picture is mixed, too
  const bool hasItsSize = before->width == column.w && before->height == column.h;
  if (left <= 0 || !hasItsSize) return before.reset();
  const Vec2 size{float(column.w), float(column.h)};
  const Place corner{.at = {0, size.y}, .scale = {1, 1}, .tint = {1, 1, 1, float(left)}};
  paper->Copy(*before, {corner, {}, size}, nullptr);
}

// Without a window nobody may have seen what was there; two changes in one frame are one.
void Screen::FadeFromHere() {
  if (Time::Reached(Time::real, drawn + kFade) || (before && changed == Time::real)) return;
  before = paper->Shown([this] { DrawAll(); });
  changed = Time::real;
}

void FadeFromHere() {
  if (openScreen) openScreen->FadeFromHere();
}

void FollowScreenSize() {
  if (openScreen) openScreen->FollowSize();
}

// What was painted once is there for good: drawing it again beside the picture takes no time.
bool Screen::PaintAhead(const Object& shown, float milliseconds) {
  using Clock = std::chrono::steady_clock;
  using Milliseconds = std::chrono::duration<float, std::milli>;
  const auto end = Clock::now() + Milliseconds(milliseconds);
  list.Collect(shown);
  Pen pen(*paper);
  bool isAllThere = true;
  Milliseconds longest{};  // so much the next one may take, too: it waits for a frame that has room for it
  for (const DrawItem& item : list.Items()) {
    std::vector<std::string> sprites = item.visual->SpriteNames();
    std::erase(sprites, "");
    if (std::ranges::count_if(sprites, AskForLargeSprite) < std::ssize(sprites)) {
      isAllThere = false;
      continue;
    }
    const auto begun = Clock::now();
    const Milliseconds left = end - begun - longest;
    if (left.count() <= 0 || !::PaintAhead(sprites, left.count())) return false;  // a figure has many
    Place aside = item.place;
    aside.at = View::pixels * -10;
    aside.tint.a = 1;
    Guarded("painting", [&] { item.visual->Draw(pen, aside); });
    longest = std::max<Milliseconds>(longest, Clock::now() - begun);
  }
  return isAllThere && Clock::now() < end;  // else the frame is full already
}

void Screen::SavePicture(const std::string& file) {
  Draw();
  SavePng(*paper->Picture(), file);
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
