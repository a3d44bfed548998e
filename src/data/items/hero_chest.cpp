#include <cmath>

#include "data/campaign/campaign_utils.h"
#include "data/items/chest_utils.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "data/vip_data.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
int AboutOf(int amount, float least, float most) {
  return int(std::nearbyint(chance.Range(least, most) * float(amount)));
}

RewardData HeroFragments(Tier tier, int quantity) {
  std::vector<HeroID> candidates;
  for (const HeroData* hero : GameData::staticData.units->heroes.GetSummonPoolHeroes(tier, false)) {
    candidates.push_back(hero->id);
    if (std::ranges::count(GameData::userData.heroes.heroWishlist, int(hero->id)) > 0) candidates.push_back(hero->id);
  }
  const HeroID drawn = candidates.at(std::size_t(chance.Index(int(candidates.size()))));
  return RewardData(RewardHeroFragmentDetail{drawn}, quantity);
}

RewardData Fragments() {
  constexpr float kRateSR = .1f;
  const StaticUnitData& units = *GameData::staticData.units;
  if (chance.Roll(kRateSR * (1 + VipUtils::GetCurrentVipData()->summonRateIncrease)))
    return HeroFragments(Tier::SR, 20);
  const int heroes = int(units.heroes.GetSummonPoolHeroes(Tier::R, false).size());
  const std::vector<const TurretData*> turrets = units.turrets.GetSummonPoolTurrets(Tier::SR);
  const int drawn = chance.Index(heroes + int(turrets.size()));
  if (drawn < heroes) return HeroFragments(Tier::R, 5);
  return RewardData(RewardTurretFragmentDetail{turrets.at(std::size_t(drawn - heroes))->id}, 10);
}

// The lesson is about evolving the first hero.
std::vector<RewardData> OfTheLesson() {
  constexpr int kGold = 10'000;
  GameData::userData.profile.OpenTutorialChest();
  const int needed = GameData::staticData.units->GetQualityData(Quality::COMMON).fragmentEvolveNextLevel;
  return {{ItemType::GOLD, kGold}, RewardData(RewardHeroFragmentDetail{HeroID::DALTON}, needed)};
}
}  // namespace

std::vector<RewardData> ChestUtils::GetRandomRewardChestDeluxe(int times) {
  if (TutorialController::IsActivating()) return OfTheLesson();
  std::vector<RewardData> rewards;
  for (int i = 0; i < times; ++i) {
    rewards.push_back({ItemType::GOLD, AboutOf(CampaignUtils::GetIdleGold(.5f), .8f, 1.2f)});
    rewards.push_back({ItemType::TOKEN_LEVEL_UP, AboutOf(CampaignUtils::GetIdleTokens(1), .5f, 1.5f)});
    rewards.push_back(Fragments());
  }
  return Shorten(rewards);
}
