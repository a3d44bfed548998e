#include "data/profile/vip_data.h"

#include <algorithm>

#include "core/ids/items.h"
#include "core/static_value.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

namespace {
struct StorePrice {
  float dollars;
  int vipPoints;
};
constexpr StorePrice kStorePrices[]{{0.99f, 60},    {1.99f, 120},   {2.99f, 180},   {4.99f, 300},   {5.99f, 360},
                                    {9.99f, 680},   {11.99f, 800},  {14.99f, 980},  {19.99f, 1280}, {24.99f, 1580},
                                    {29.99f, 1880}, {39.99f, 2480}, {49.99f, 3280}, {59.99f, 3680}, {99.99f, 6480}};
}  // namespace

std::vector<RewardData> VipData::GetDailyRewards() const {
  std::vector<RewardData> rewards;
  if (dailyFreeGold > 0) rewards.push_back({ItemType::GOLD, dailyFreeGold});
  if (dailyFreeGems > 0) rewards.push_back({ItemType::GEM, dailyFreeGems});
  return rewards;
}

int VipUtils::GetMaxVipLevel() { return int(GameData::staticData.vip->size()) - 1; }

int VipUtils::GetVipByPoint(int points) {
  int level = 0;
  for (const VipData& row : *GameData::staticData.vip)
    if (points >= row.point) level = row.id;
  return level;
}

int VipUtils::GetCurrentVipLevel() { return GetVipByPoint(User().profile.vipPoints); }
const VipData* VipUtils::GetCurrentVipData() { return GameData::staticData.vip->GetData(GetCurrentVipLevel()); }

const VipData& VipUtils::Benefits() {
  static const VipData none;
  const VipData* own = GetCurrentVipData();
  return own ? *own : none;
}

bool VipUtils::IsUnlockX2IdleSpeed() {
  for (const VipData& row : *GameData::staticData.vip)
    if (row.unlockX2IdleSpeed) return GetCurrentVipLevel() >= row.id;
  return true;
}

int VipUtils::GetDailyLimitGoldFarming() {
  return StaticValue::DAILY_LIMIT_PLAY_GOLD_FARMING + Benefits().dailyGoldFarmingExtraTurns;
}
int VipUtils::GetDailyLimitBossHunting() {
  return StaticValue::DAILY_LIMIT_PLAY_BOSS_HUNTING + Benefits().dailyBossHuntingExtraTurns;
}
int VipUtils::GetDailyLimitWorldBoss() {
  return StaticValue::DAILY_LIMIT_PLAY_WORLD_BOSS + Benefits().dailyWorldBossExtraTurns;
}

float VipUtils::GetDiscountChestPrice() {
  return std::max(Benefits().discountPriceChest, PremiumUtils::GetDiscountChestPrice());
}

bool VipUtils::IsUnlockFastAds() { return User().purchases.isRemovedAds; }

int VipUtils::GetVipPointByPrice(float dollars) {
  const auto price = std::ranges::find(kStorePrices, dollars, &StorePrice::dollars);
  if (price != std::end(kStorePrices)) return price->vipPoints;
  DebugCustom::LogError(Format("Not implements={0}", dollars));
  return 0;
}

std::vector<RewardData> WithVipPoints(std::vector<RewardData> rewards, float dollars) {
  rewards.push_back({ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(dollars)});
  return rewards;
}
