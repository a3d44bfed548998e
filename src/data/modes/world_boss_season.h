// What a week's best against the world boss get: content/tables/world_boss_season.json.
#pragma once
#include "data/reward.h"

struct WorldBossSeasonData {
  static constexpr const char* kFile = "tables/world_boss_season";

  struct Tier {
    int lastRank = 0;  // the first player has rank 1
    std::vector<RewardData> rewards;
    FIELDS(lastRank, rewards)
  };
  std::vector<Tier> tiers;  // from the first player down
  FIELDS(tiers)

  std::vector<RewardData> GetTopReward(int rank, int league) const;  // empty for those below all tiers
};
