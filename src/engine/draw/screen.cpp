#include "engine/draw/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/draw/card_paper.h"
#include "engine/draw/drawn_sprites.h"
#include "engine/draw/drawn_texts.h"
#include "engine/draw/frames.h"
#include "engine/draw/pen.h"
#include "engine/draw/png.h"
#include "engine/draw/screen_change.h"
#include "engine/draw/screenshot.h"
#include "engine/draw/soft_paper.h"
#include "engine/draw/view.h"
#include "engine/draw/wide_screen.h"
#include "engine/draw/window_icon.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/frame.h"
#include "engine/paint/grounds.h"
#include "engine/platform/graphics.h"

namespace {
constexpr char kTitle[] = "Fellmarch";
const Color kBehindAll = {.r = .11f, .g = .09f, .b = .22f};
constexpr double kFade = .1;       // seconds from one screen to the next
constexpr double kLately = .25;    // seconds: more than the game plays between two pictures after a hitch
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
  pictures = std::make_unique<NewPictures>(*paper);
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
  // While a player drags the window's edge or turns his phone, sprites are stretched: to paint all of them for each
  // size takes too long. For the same reason all scenes share those of the largest, and the grounds.
  if (std::exchange(View::pixels, pixels) != pixels && openScreen == this) resized = Time::real;
  const Look wanted{.density = float(widthOf(WideScreen::kWide)) / (2 * View::kHalfWidth * kUnitsInWorldUnit),
                    .isWide = widthOf(WideScreen::kUsual) < width};
  areMixed |= look.isWide != wanted.isWide;
  if (Time::Reached(Time::real, resized + kResizing) && (look != wanted || areMixed)) {
    FadeFromHere(nullptr);  // until all are painted anew
    pictures->NoteForgotten();
    if (before) before->since = Time::real;  // it may have been waiting for those of the last size
    look = wanted;
    if (std::exchange(areMixed, false)) ForgetGrounds();
  }
  SetSpriteDensity(look.density);
  SetGroundSize(View::Height(), look.isWide || wanted.isWide);
}

void Screen::Draw() {
  FollowSize();
  const bool isFirst = std::exchange(scene, SceneName()) != SceneName();
  if (isFirst) {
    before.reset();
    pictures->NoteAnotherScene();
    // What both scenes show keeps whole sheets in the memory, however little else still lies there.
    if (paper->HasManySheets()) {
      ForgetSmallSprites();
      ForgetDrawnTexts();
      pictures->NoteForgotten();
    }
    GiveBackMemoryOfPictures();
  }
  list.Collect();
  if (IsAwaiting()) PaintWhatComes();
  const float left = ShareOfBefore();
  if (left <= 0) before.reset();
  if (window && left < 1 && !isFirst) pictures->PaintAdditions(list);
  paper->Begin(column, kBehindAll);
  if (left < 1) DrawItems(list.Seen(), [this](const DrawItem& item) { return !before || !before->GoesOn(item); });
  if (before) {
    DrawBefore(left);
    DrawItems(list.Items(), [this](const DrawItem& item) { return before->GoesOn(item); });
  }
  paper->Finish();
  drawn = Time::real;
  ForgetUnseenSprites();
}

void Screen::DrawItems(std::span<const DrawItem> items, const std::function<bool(const DrawItem&)>& isMeant) {
  Pen pen(*paper);
  int currentWindow = -1;
  for (const DrawItem& item : items) {
    if (!isMeant(item) || !pictures->MayShow(item) || (!pictures->IsPainted(item) && list.IsBeyond(item))) continue;
    if (item.window != currentWindow) {
      pen.SetWindow(list.WindowOf(item));
      currentWindow = item.window;
    }
    Guarded("drawing", [&] { item.visual->Draw(pen, item.place); });
    pictures->NoteShown(item);
  }
  paper->SetWindow(nullptr);
}

// ---- from what showed to what comes
// What outlasts a scene and lies over it is no part of what changes.
bool Screen::Before::GoesOn(const DrawItem& item) const {
  const Object* object = &item.visual->object;
  while (object != goesOn.Get() && object->Parent()) object = object->Parent();
  return object == goesOn.Get() || (EngineAccess::IsKept(*object) && item.layer == int(CanvasLayer::OVERLAY));
}

// Without a window nobody may have seen what was there; two changes in one frame are one.
void Screen::FadeFromHere(const Object* goesOn) {
  if (Time::Reached(Time::real, drawn + kLately) || IsAwaiting() || (before && before->complete == Time::real)) return;
  if (!goesOn && !paper->MayFade()) return;  // what comes alone is painted already
  list.Collect();
  const auto seen = list.Seen();
  Before now{.across = View::across, .goesOn = const_cast<Object*>(goesOn), .since = Time::real};
  if (seen.empty() || now.GoesOn(seen.front())) return;  // a cover hides it
  now.picture = paper->PictureOf([&] { DrawItems(seen, [&](const DrawItem& item) { return !now.GoesOn(item); }); });
  if (!window) now.complete = Time::real;  // nobody waits for pictures that are only asked for
  before = now.picture ? std::optional(now) : std::nullopt;
}

// For some seconds at most: then all shows as far as it is there.
void Screen::PaintWhatComes() {
  constexpr float kInFrame = 8;   // milliseconds
  constexpr double kLongest = 5;  // seconds
  if (Time::Reached(Time::real, before->since + kLongest) || pictures->PaintInSight(list, false, kInFrame))
    before->complete = Time::real;
}

float Screen::ShareOfBefore() const {
  if (!before) return 0;
  if (IsAwaiting()) return 1;
  if (!paper->MayFade()) return 0;
  return float(1 - (Time::real + double(Time::realFrame) - *before->complete) / kFade);  // the first one is mixed, too
}

// On a phone that has been turned back meanwhile the land at its sides is left out: so all stands about where it
// belongs.
void Screen::DrawBefore(float alpha) {
  const auto width = float(column.w);
  const Vec2 size{std::max(width, float(before->picture->width) * View::across / before->across), float(column.h)};
  const Place corner{.at = {(width - size.x) / 2, size.y}, .scale = {1, 1}, .tint = {1, 1, 1, alpha}};
  paper->Copy(*before->picture, {corner, {}, size}, nullptr);
}

void FadeFromHere(const Object* goesOn) {
  if (openScreen) openScreen->FadeFromHere(goesOn);
}
bool IsAwaited(const DrawItem& item) { return openScreen && openScreen->IsAwaited(item); }
bool IsComing(const DrawItem& item) { return openScreen && openScreen->IsComing(item); }
bool IsAnythingChanging() { return openScreen && openScreen->IsChanging(); }

void FollowScreenSize() {
  if (openScreen) openScreen->FollowSize();
}

bool Screen::PaintAhead(const Object* shown, float milliseconds) {
  if (shown && !shown->Shown()) {
    const bool isThere = ::PaintAhead(SpritesOf(*shown), milliseconds);
    if (!isThere) pictures->NoteAwaited();
    return isThere;
  }
  shown ? list.Collect(*shown) : list.Collect();
  const bool isThere = pictures->PaintInSight(list, shown, milliseconds);
  ahead = const_cast<Object*>(shown);
  unfinished = isThere ? -1 : Time::real;
  return isThere;
}

bool Screen::IsPainting() const { return IsAwaiting() || unfinished == Time::real; }

void Screen::PaintOn(float milliseconds) { PaintAhead(IsAwaiting() ? nullptr : ahead.Get(), milliseconds); }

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
