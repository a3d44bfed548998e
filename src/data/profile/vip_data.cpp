#include "data/profile/vip_data.h"

#include <algorithm>

#include "core/ids/items.h"
#include "data/game_data.h"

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

int VipUtils::GetVipPointByPrice(float dollars) {
  const auto price = std::ranges::find(kStorePrices, dollars, &StorePrice::dollars);
  if (price != std::end(kStorePrices)) return price->vipPoints;
  DebugCustom::LogError(Format("Not implements={0}", dollars));
  return 0;
}

std::vector<RewardData> WithVipPoints(std::vector<RewardData> rewards, float dollars) {
  if (dollars > 0) rewards.push_back({ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(dollars)});
  return rewards;
}
