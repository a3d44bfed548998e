// Bought once, it pays gems for levels of the account, one after the other: content/tables/level_investment.json. What
// was bought and claimed is in User().purchases.
#pragma once
#include <string>
#include <vector>

#include "engine/base/type_rules.h"

struct LevelInvestmentMilestone {
  int level = 0, gems = 0;
  FIELDS(level, gems)
};

struct LevelInvestmentData {
  static constexpr const char* kFile = "tables/level_investment";

  int GetAccumulateGems() const;
  int GetNextLevel(int claimedLevel) const;          // after the last a level that none has; 0: not one of them
  const LevelInvestmentMilestone* GetReady() const;  // the one that the player can claim now, if any
  bool IsNotifyReady() const { return GetReady(); }

  std::string product;
  float priceUSD = 0;
  std::vector<LevelInvestmentMilestone> levels;  // lowest first
  FIELDS(product, priceUSD, levels)
};
