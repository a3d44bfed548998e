// What one battle in the arena is worth.
#pragma once
#include "data/reward.h"

struct PointChange {
  int before = 0, after = 0;
  int Change() const { return after - before; }
};

struct ArenaMatch {
  // The stronger the beaten one, the more it brings. `countOfSeason` includes this battle.
  static ArenaMatch Of(int myPoint, int opponentPoint, bool isWin, int countOfSeason);
  static std::vector<RewardData> GetWinRewards();  // drawn anew; also for who has lost

  bool isWin = false;
  PointChange mine, opponent;
};
