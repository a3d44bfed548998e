#include <SDL_messagebox.h>

#include <cstdio>
#include <exception>

#include "../server/own_server.h"
#include "engine/app/app.h"
#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"
#include "startup/outside/stand_in_answer.h"
#include "startup/outside/stand_ins.h"

namespace {
constexpr char kHelp[] = R"(fellmarch [--save FOLDER] [--size 720x1280] [--software] [--server ADDRESS]
A game: foes march on your castle, and its turret and heroes hold the lane.
  --save FOLDER     keeps the progress there, for a second player
  --size 720x1280   of the window; else it is as high as the display has room for
  --server ADDRESS  of a game server that several players share, such as http://127.0.0.1:8087
  --software        draws without the graphics card
  --until SCENE     ends with that scene's first picture: to measure a start
$FELLMARCH_LOG=1 prints all that the game logs.
)";
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  ContentFolder();  // without it there is nothing to show, so this throws
  AppOptions options{.firstScene = "Bootstrap", .icon = "icon/hero"};
  ReadArguments(count, arguments, options);
  const std::filesystem::path folder(options.saveFolder.empty() ? PlayerFolder().string() : options.saveFolder);
  StandInAnswer::hasPlayer = options.control < 0;
  std::string person = folder.filename();
  if (StandInAnswer::hasPlayer) {  // in a playthrough the tool answers
    UseDeviceOf(folder);
    person = ThisDevice().Id() + "-" + person;
    if (options.server.empty()) {
      SetHttpTransport(std::make_unique<OwnServerTransport>(folder / "game_server.db"));
    } else {
      SetHttpTransport(std::make_unique<SharedServerTransport>(options.server));
      person = "";
    }
  }
  UseStandIns(folder / "outside_services", person);
  return RunApp(options);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  if (StandInAnswer::hasPlayer) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Fellmarch", error.what(), nullptr);
  return 1;
}
