#include "data/events/roomy_card_game_data.h"

#include "core/ids/items.h"
#include "engine/base/random.h"

std::vector<RewardData> RoomyCardGameData::GetPoolRewardByScoreRange(int score) const {
  for (int i = int(scoreRange.size()) - 1; i >= 0; --i) {
    if (score < scoreRange[std::size_t(i)]) continue;
    for (const RoomCardRewardRange& range : rewardByScoreRange)
      if (range.index == i) return range.poolRewards;
  }
  return {};
}

RewardData RoomyCardGameData::GetRandomRewardByScore(int score) const {
  const std::vector<RewardData> pool = GetPoolRewardByScoreRange(score);
  return pool.empty() ? RewardData(ItemType::GOLD, 2000) : pool[std::size_t(chance.Index(int(pool.size())))];
}
