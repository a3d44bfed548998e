#include "engine/app/window_game.h"

#include <SDL.h>

#include <algorithm>
#include <random>
#include <stdexcept>

#include "engine/app/window_events.h"
#include "engine/base/random.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/sound/sound.h"
#include "engine/ui/input.h"

namespace {
constexpr int kMostFramesAtOnce = 4;  // after a hitch the game slows down instead of jumping
constexpr double kEarly = .2;         // of a frame: it comes with the display's picture, which is never quite on time
bool quits = false;
int scenesShown = 0;

// By how much the window must shrink for all of it to show.
float ShareThatFits(const AppOptions& options) {
  constexpr int kFrame = 64;  // pixels for its title and borders
  SDL_Rect room{};
  if (!options.fitsDisplay || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || SDL_GetDisplayUsableBounds(0, &room) != 0)
    return 1;
  const float share =
      std::min(float(room.w - kFrame) / float(options.width), float(room.h - kFrame) / float(options.height));
  return share > 0 ? std::min(share, 1.f) : 1;
}

// Where there is no display, the library goes on with one that nobody sees, unless it is told which one to take.
bool HasDisplay() {
  return SDL_GetHint(SDL_HINT_VIDEODRIVER) ||
         (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && std::string(SDL_GetCurrentVideoDriver()) != "offscreen");
}

ScreenOptions WindowFor(const AppOptions& options) {
  if (!HasDisplay()) throw std::runtime_error("The game needs a window, and there is no display.");
  const float share = ShareThatFits(options);
  return {.width = int(float(options.width) * share),
          .height = int(float(options.height) * share),
          .software = options.software,
          .icon = options.icon};
}
}  // namespace

int Pace::FramesDue() {
  const auto now = Clock::now();
  owed += std::chrono::duration<double>(now - last).count() * Time::rate;
  last = now;
  const int due = std::min(int(owed + kEarly), kMostFramesAtOnce);
  owed = std::min(owed - due, 1.0);
  return due;
}

Pace::Clock::time_point Pace::NextFrame() const {
  return last + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>((1 - owed) / Time::rate));
}

WindowGame::WindowGame(const AppOptions& options) : screen(WindowFor(options)), lastScene(options.lastScene) {
  if (!screen.HasWindow()) throw std::runtime_error("the game needs a window");
  OpenSounds();
  SetFrameParts({.input = TellInput,
                 .draw = [this] { Draw(); },
                 .paintAhead = [this](const Object* shown, float most) { return screen.PaintAhead(shown, most); }});
  std::random_device dice;  // who steers a playthrough seeds it himself
  chance.Seed(dice());
  looks.Seed(dice());
}

WindowGame::~WindowGame() {
  LeaveApp();  // a phone puts the app into the background before it ends it, and then all is saved
  Rest();
  SetFrameParts({});
  ClosePlayerStore();
}

bool WindowGame::Step() {
  constexpr float kBetweenFrames = 8;  // milliseconds: the next one comes in time
  const int frames = pace.FramesDue();
  if (frames == 0) {
    if (screen.IsPainting()) screen.PaintOn(kBetweenFrames);
    return !quits;
  }
  TakeEvents();
  for (int i = 1; i <= frames; ++i) {
    const bool isNewScene = scenesShown != ScenesBegun();
    draws = i == frames || isNewScene;
    RunAppFrame();
    // It shows before it goes on, and nothing else has time in the frame that makes it: these are the longest ones.
    if (isNewScene || scenesShown != ScenesBegun()) break;
  }
  return !quits;
}

void WindowGame::TakeEvents() {
  quits |= !TakeWindowEvents();
  screen.FollowSize();  // before all take their places on it
}

void WindowGame::PlayAhead(bool isShown) {
  TakeEvents();
  draws = isShown;
  RunAppFrame();
  pace.PlayedAhead();
}

void WindowGame::Rest() {
  draws = false;
  RunAppFrame();
  CloseSounds();
  FinishHttp();
}

void WindowGame::GoOn() {
  OpenSounds();
  pace.Restart();
}

void WindowGame::Draw() {
  if (!draws) return;
  screen.Draw();
  scenesShown = ScenesBegun();
  quits |= !lastScene.empty() && SceneName() == lastScene;
}

const std::string& ShownScene() {
  static const std::string none;
  return scenesShown == ScenesBegun() ? SceneName() : none;
}

void QuitApp() { quits = true; }
