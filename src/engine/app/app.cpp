#include "engine/app/app.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <random>
#include <stdexcept>
#include <thread>

#include "engine/app/window_events.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/screen.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/play/serve.h"
#include "engine/sound/sound.h"
#include "engine/ui/input.h"

namespace {
constexpr int kMostFramesAtOnce = 4;  // after a hitch the game slows down instead of jumping
bool quits = false;

// Real time asks for frames: for each that is due, and after a hitch for some at once.
class Pace {
public:
  int WaitForFrames() {
    std::this_thread::sleep_until(last + std::chrono::duration_cast<Clock::duration>(FramesToSeconds(1 - owed)));
    const auto now = Clock::now();
    owed += std::chrono::duration<double>(now - last).count() * Time::rate;
    last = now;
    const int due = std::min(int(owed), kMostFramesAtOnce);
    owed = std::min(owed - due, 1.0);
    return due;
  }
  void Restart() { *this = Pace(); }

private:
  using Clock = std::chrono::steady_clock;
  static std::chrono::duration<double> FramesToSeconds(double frames) {
    return std::chrono::duration<double>(frames / Time::rate);
  }

  Clock::time_point last = Clock::now();
  double owed = 1;
};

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

void PlayInWindow(const AppOptions& options) {
  if (!HasDisplay()) throw std::runtime_error("The game needs a window, and there is no display.");
  const float share = ShareThatFits(options);
  Screen screen({.width = int(float(options.width) * share),
                 .height = int(float(options.height) * share),
                 .software = options.software,
                 .icon = options.icon});
  if (!screen.HasWindow()) throw std::runtime_error("the game needs a window");
  OpenSounds();
  bool draws = true;
  const auto draw = [&] {
    if (!draws) return;
    screen.Draw();
    quits |= !options.lastScene.empty() && SceneName() == options.lastScene;
  };
  const auto paintAhead = [&](const Object& shown, float most) { return screen.PaintAhead(shown, most); };
  SetFrameParts({.input = TellInput, .draw = draw, .paintAhead = paintAhead});
  std::random_device dice;  // who steers a playthrough seeds it himself
  chance.Seed(dice());
  looks.Seed(dice());
  Pace pace;
  while (!quits) {
    const int frames = pace.WaitForFrames();
    quits |= !TakeWindowEvents();
    for (int i = 1; i <= frames; ++i) {
      draws = i == frames;
      RunAppFrame();
    }
    if (!IsAppAway() || frames == 0) continue;  // it has heard that it leaves
    CloseSounds();
    quits |= !WaitForReturn();
    OpenSounds();
    pace.Restart();
  }
  draws = false;
  LeaveApp();  // a phone puts the app into the background before it ends it, and then all is saved
  RunAppFrame();
  SetFrameParts({});
}
}  // namespace

void ReadArguments(int count, char** arguments, AppOptions& options) {
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&] {
      if (++i == count) throw std::runtime_error(name + " needs a value");
      return std::string(arguments[i]);
    };
    if (name == "--software") {
      options.software = true;
    } else if (name == "--until") {
      options.lastScene = value();
    } else if (name == "--save") {
      options.saveFolder = value();
    } else if (name == "--control") {
      options.control = std::stoi(value());
    } else if (name == "--size") {
      options.fitsDisplay = false;
      if (std::sscanf(value().c_str(), "%dx%d", &options.width, &options.height) != 2)
        throw std::runtime_error("--size needs a width and a height, such as 720x1280");
    } else {
      throw std::runtime_error("what is " + name + "?");
    }
  }
}

int RunApp(const AppOptions& options) {
  if (options.control >= 0) ConnectPlaytest(options.control);
  const bool isOpen = options.saveFolder.empty() ? OpenPlayerStore() : OpenPlayerStore(options.saveFolder);
  if (!isOpen) {
    const char* why = "Fellmarch is already running.";
    if (options.control < 0) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Fellmarch", why, nullptr);
    LogError(why);
    return 1;
  }
  LoadScene(options.firstScene);
  if (options.control >= 0)
    ServePlaytest();
  else
    PlayInWindow(options);
  CloseSounds();
  ClosePlayerStore();
  SDL_Quit();
  return 0;
}

void RunAppFrame() {
  RunFrame();
  StepHttp(Time::realFrame);
  StepSounds(Time::realFrame);
}

void QuitApp() { quits = true; }
