// What a card game of the home screen pays, by the score that a player has reached; not used yet.
#pragma once
#include "data/reward.h"

struct RoomCardRewardRange {
  int index = 0;  // of its threshold in scoreRange
  std::vector<RewardData> poolRewards;
  FIELDS(index, poolRewards)
};

struct RoomyCardGameData {
  static constexpr const char* kFile = "tables/roomy_card_game";

  std::vector<int> scoreRange;  // thresholds, rising
  std::vector<RoomCardRewardRange> rewardByScoreRange;
  FIELDS(scoreRange, rewardByScoreRange)

  std::vector<RewardData> GetPoolRewardByScoreRange(int score) const;  // empty below the first threshold
  RewardData GetRandomRewardByScore(int score) const;                  // never without any
};
