#include <SDL_messagebox.h>

#include <cstdio>
#include <exception>

#include "../server/own_server.h"
#include "engine/app/app.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"
#include "startup/platform/stand_in_answer.h"
#include "startup/platform/stand_ins.h"

int main(int count, char** arguments) try {
  AppOptions options{.firstScene = "Bootstrap"};
  ReadArguments(count, arguments, options);
  const std::filesystem::path folder(options.saveFolder.empty() ? PlayerFolder().string() : options.saveFolder);
  StandInAnswer::hasPlayer = options.control < 0;
  std::string socialId = folder.filename();
  if (StandInAnswer::hasPlayer) {  // in a playthrough the tool answers
    socialId = ThisDevice().Id() + "-" + socialId;
    SetHttpTransport(std::make_unique<OwnServerTransport>(folder / "game_server.db"));
  }
  UseStandIns(folder / "outside_services", socialId);
  return RunApp(options);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  if (StandInAnswer::hasPlayer) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Fellmarch", error.what(), nullptr);
  return 1;
}
