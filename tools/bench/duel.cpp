// Six against six, turn by turn, with signature items and relics. All of them strike whole teams with their ultimates.
#include "bench.h"
#include "bench_player.h"
#include "core/ids/heroes.h"
#include "data/records/user_mode_maze_data.h"
#include "data/relics/relic_data.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "tools/duels.h"

namespace {
void FightDuel(const Action& frame) {
  using enum HeroID;
  User().maze.Reset();
  User().maze.relics.emplace();
  for (const RelicData& relic : *GameData::staticData.relics)
    if (int(relic.id) % 4 == 1) User().maze.relics->AddRelic({int(relic.id), relic.GetMinLevel()});
  constexpr int kSignatureItems = 40;
  const BaseModeTB& mode =
      BeginDuel(GrownTeam({TRITON, BRUN, SERAPHINA, IRON_MAN, AKASHA, VERIVUV}, kSignatureItems),
                GrownTeam({RAIZIN, ICE_ELEMENTAL, YANGFEI, MIST, GOKU, MERCURY}, kSignatureItems), GameMode::MAZE);
  while (!mode.isEndGame) frame();
}

double DuelSpeed() {
  const BenchPlayer player;
  const double start = Time::now;
  const double seconds = Milliseconds([] { FightDuel(RunFrame); }) / 1000;
  return (Time::now - start) / seconds;
}

// Each frame counts with its best time of three, in which sprites are painted.
double BusiestDuelFrame() {
  Screen screen({.software = true});
  std::vector<double> best;
  for (int run = 0; run < 3; ++run) {
    const BenchPlayer player;  // anew, or the last battle's result would lie over this one
    std::size_t index = 0;
    FightDuel([&] {
      const double taken = Milliseconds([&screen] {
        RunFrame();
        screen.Draw();
      });
      if (index == best.size()) best.push_back(taken);
      best[index] = std::min(best[index], taken);
      ++index;
    });
  }
  return *std::ranges::max_element(best);
}

const Measurement kDuel("duel", [](const Words&) {
  Print("a duel without a window", Fastest(25, DuelSpeed), "times faster", {.atLeast = 3500});
  Print("its busiest frame", BusiestDuelFrame(), "ms", {.atMost = 10});
});
}  // namespace
