#include "data/goods/level_investment.h"

#include "data/user_data.h"

int LevelInvestmentData::GetAccumulateGems() const {
  int gems = 0;
  for (const LevelInvestmentMilestone& milestone : levels) gems += milestone.gems;
  return gems;
}

const LevelInvestmentMilestone* LevelInvestmentData::GetReady() const {
  const UserPurchaseData& purchases = User().purchases;
  if (!purchases.isPurchasedLevel) return nullptr;
  for (const LevelInvestmentMilestone& milestone : levels)
    if (milestone.level > purchases.claimedLevel)
      return milestone.level <= User().profile.GetAccountLevel() ? &milestone : nullptr;
  return nullptr;
}
