#include "data/records/selective_package.h"

#include "data/goods/gemstone_data.h"
#include "data/profile/vip_data.h"
#include "data/records/user_purchase_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
std::vector<RewardData> HeroOptions() {
  constexpr int kFragments = 30;
  std::vector<RewardData> options;
  for (const HeroData* hero : GameData::staticData.units->heroes.GetSummonPoolHeroes(Tier::SR, true))
    options.insert(options.begin(), RewardData(RewardHeroFragmentDetail{hero->id}, kFragments));
  return options;
}

std::vector<RewardData> GemstoneOptions() {
  constexpr struct {
    int level, quantity;
  } kOffered[]{{2, 15}, {3, 4}, {4, 1}};
  std::vector<RewardData> options;
  for (const GemstoneData& stone : GameData::staticData.gemstones->gemstones)  // by kind, then by level
    for (const auto& [level, quantity] : kOffered)
      if (stone.level == level) options.push_back(RewardData(RewardGemstoneDetail{stone.id}, quantity));
  return options;
}
}  // namespace

std::vector<RewardData> SelectivePackageData::GetConstantRewards() const {
  return WithVipPoints(constantRewards, priceUSD);
}

std::vector<RewardData> SelectivePackageData::GetOptionalRewards() const {
  std::vector<RewardData> options = optionalRewards, more;
  if (packageId == OfferPackageID::SELECTIVE_HEROES) more = HeroOptions();
  if (packageId == OfferPackageID::SELECTIVE_GEMSTONES) more = GemstoneOptions();
  options.insert(options.end(), more.begin(), more.end());
  return options;
}

int SelectivePackageData::GetRemaining() const {
  return std::clamp(limit - User().purchases.GetPurchasedTimes(packageId), 0, limit);
}
