#include <cstdio>
#include <exception>

#include "../server/own_server.h"
#include "engine/app/app.h"
#include "engine/platform/store.h"

int main(int count, char** arguments) try {
  AppOptions options{.firstScene = "Root"};
  ReadArguments(count, arguments, options);
  if (options.control < 0) {  // in a playthrough the tool answers
    const std::filesystem::path folder(options.saveFolder.empty() ? PlayerFolder().string() : options.saveFolder);
    SetHttpTransport(std::make_unique<OwnServerTransport>(folder / "game_server.json"));
  }
  return RunApp(options);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
