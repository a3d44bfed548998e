#include "data/records/level_investment.h"

#include <algorithm>

#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

int LevelInvestmentData::GetAccumulateGems() const {
  int gems = 0;
  for (const LevelInvestmentMilestone& milestone : levels) gems += milestone.gems;
  return gems;
}

int LevelInvestmentData::GetNextLevel(int claimedLevel) const {
  if (claimedLevel == 0) return levels.front().level;
  const auto claimed = std::ranges::find(levels, claimedLevel, &LevelInvestmentMilestone::level);
  if (claimed == levels.end()) return 0;
  return std::next(claimed) == levels.end() ? claimedLevel + 10 : std::next(claimed)->level;
}

const LevelInvestmentMilestone* LevelInvestmentData::GetReady() const {
  const UserPurchaseData& purchases = User().purchases;
  if (!purchases.isPurchasedLevel) return nullptr;
  const auto next = std::ranges::find(levels, GetNextLevel(purchases.claimedLevel), &LevelInvestmentMilestone::level);
  return next != levels.end() && next->level <= User().profile.GetAccountLevel() ? &*next : nullptr;
}
