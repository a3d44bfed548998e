// The levels of the player's account.
#pragma once
#include "data/reward.h"

struct StaticAccountLevelData {
  static constexpr const char* kFile = "tables/account_levels";

  std::vector<int> expLevels;  // the exp at which each level begins, from level 1 on
  FIELDS(expLevels)

  int MaxLevel() const { return std::max(1, int(expLevels.size())); }
  int MaxExp() const { return expLevels.empty() ? 0 : expLevels.back(); }
  int GetLevelByExp(int exp) const;
  float GetLevelProgress(int exp) const;  // 0 to 1; 1 at the last level
};

struct LevelUpData {  // comes with EventID::LevelUp
  int levelBefore = 0, levelAfter = 0;
  std::vector<RewardData> rewards;
};
