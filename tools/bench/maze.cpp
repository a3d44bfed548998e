// The maze: the moment in which an eye staff reveals a floor's monsters, and a frame of its board.
#include "bench.h"
#include "bench_player.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/rules/maze_rules.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"

namespace {
const Measurement kMaze("maze", [](const Words&) {
  Screen screen({.software = true});
  const BenchPlayer player;
  User().profile.userName = "Wrenna";
  for (int hero = 1; hero <= 6; ++hero) User().heroes.ReceiveHero(HeroID(hero), Quality::LEGENDARY, 140);
  const auto revealSeven = [] {
    User().maze.Reset();
    User().maze.floorIndex = 7;
    MazeRules::PrepareBoard();
    User().maze.RevealAllMonsters();
    return Milliseconds(MazeRules::MakeMonsterTeams);
  };
  Print("the teams of seven monsters", Median(11, revealSeven), "ms", {.atMost = 16});

  LoadScene("Home");  // it goes on behind the board
  for (int i = 0; i < 300; ++i) RunFrame();
  OpenUI(UIKey::MAZE);
  while (!UIManager::Instance()->IsOpen(UIKey::MAZE)) RunFrame();
  for (int i = 0; i < 60; ++i) RunFrame();
  const auto frame = [&] {
    return Milliseconds([&] {
      RunFrame();
      screen.Draw();
    });
  };
  Print("a frame of the maze", Median(61, frame), "ms", {.atMost = 10});
});
}  // namespace
