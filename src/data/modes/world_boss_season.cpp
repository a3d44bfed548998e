#include "data/modes/world_boss_season.h"

#include <algorithm>
#include <cmath>

#include "data/modes/arena_season_data.h"

std::vector<RewardData> WorldBossSeasonData::GetTopReward(int rank, int league) const {
  const auto tier = std::ranges::find_if(tiers, [rank](const Tier& one) { return rank <= one.lastRank; });
  if (rank < 1 || tier == tiers.end()) return {};
  std::vector<RewardData> rewards = tier->rewards;
  for (RewardData& reward : rewards)
    reward.quantity = int(std::nearbyint(ArenaRankData::GetRewardRatioByLeague(league) * float(reward.quantity)));
  return rewards;
}
