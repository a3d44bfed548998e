// For measurements of the real game: its managers, and a new player with a store of his own.
#pragma once
#include <unistd.h>

#include <filesystem>

#include "data/user_data.h"
#include "engine/engine.h"
#include "engine/platform/store.h"

class BenchPlayer {
public:
  BenchPlayer() {
    std::filesystem::remove_all(folder);
    OpenPlayerStore(folder);
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    User().Load();
  }
  ~BenchPlayer() {
    ResetEngine();
    ClosePlayerStore();
    std::filesystem::remove_all(folder);
  }

private:
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("fellmarch_bench_player_" + std::to_string(getpid()));
};
