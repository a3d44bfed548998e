#include "engine/app/app.h"

#include <SDL.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "engine/app/window_game.h"
#include "engine/base/log.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/play/serve.h"
#include "engine/sound/sound.h"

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
    } else if (name == "--server") {
      options.server = value();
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
  std::atexit(SDL_Quit);
  LoadScene(options.firstScene);
  if (options.control >= 0) {
    ServePlaytest();
    CloseSounds();
    ClosePlayerStore();
  } else {
    PlayToTheEnd(std::make_unique<WindowGame>(options));
  }
  return 0;
}

void RunAppFrame() {
  RunFrame();
  StepHttp(Time::realFrame);
  StepSounds(Time::realFrame);
}
