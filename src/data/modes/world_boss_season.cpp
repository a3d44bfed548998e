#include "data/modes/world_boss_season.h"

#include <algorithm>
#include <cmath>

float WorldBossSeasonData::GetRewardRatioByLeague(int league) {
  switch (league) {
    case 10: return .3f;
    case 11: return .4f;
    case 12: return .5f;
    case 13: return .6f;
    case 14: return .8f;
    default: return 1;
  }
}

std::vector<RewardData> WorldBossSeasonData::GetTopReward(int rank, int league) const {
  const auto tier = std::ranges::find_if(tiers, [rank](const Tier& one) { return rank <= one.lastRank; });
  if (rank < 1 || tier == tiers.end()) return {};
  std::vector<RewardData> rewards = tier->rewards;
  for (RewardData& reward : rewards)
    reward.quantity = int(std::nearbyint(GetRewardRatioByLeague(league) * float(reward.quantity)));
  return rewards;
}
