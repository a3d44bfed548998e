/*
 * Turns VIP points into a level and a level into its daily gifts.
 */
#include "data/vip_data.h"

#include "data/user_data.h"

std::vector<RewardData> VipData::GetDailyRewards() const {
  std::vector<RewardData> rewards;
  if (dailyFreeGold > 0) rewards.push_back({ItemType::GOLD, dailyFreeGold});
  if (dailyFreeGems > 0) rewards.push_back({ItemType::GEM, dailyFreeGems});
  return rewards;
}

int VipUtils::GetVipByPoint(int points) {
  int level = 0;
  // The last row reached wins, so rows must rise by points: with rows at 100 and 300, 250 points
  // give the first one's id. Below all rows it is 0.
  for (const VipData& row : *GameData::staticData.vip)
    if (points >= row.point) level = row.id;
  return level;
}

int VipUtils::GetCurrentVipLevel() { return GetVipByPoint(GameData::userData.profile.vipPoints); }
const VipData* VipUtils::GetCurrentVipData() { return GameData::staticData.vip->GetData(GetCurrentVipLevel()); }
