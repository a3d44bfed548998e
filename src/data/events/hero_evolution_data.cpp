#include "data/events/hero_evolution_data.h"

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/profile/vip_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/random.h"

namespace {
std::vector<RewardData> EvolutionPackage(HeroID heroId, int fragments, std::vector<RewardData> rewards) {
  const HeroData* hero = GameData::staticData.units->heroes.Find(heroId);
  if (!hero) return rewards;
  if (fragments > 0) rewards.insert(rewards.begin(), RewardData(RewardHeroFragmentDetail{heroId}, fragments));
  if (hero->factionType == FactionType::NONE) return rewards;
  for (RewardData& reward : rewards)
    if (reward.type >= ItemType::EVOLUTION_STONE_FIRE && reward.type <= ItemType::EVOLUTION_STONE_DARK)
      reward.type = ItemType(int(ItemType::EVOLUTION_STONE_RANDOM) + int(hero->factionType));
  return rewards;
}
}  // namespace

std::vector<RewardData> EventHeroEvolutionRequirementData::GetFreeRewards(HeroID heroId) const {
  return EvolutionPackage(heroId, freeFragments, freeRewards);
}

std::vector<RewardData> EventHeroEvolutionRequirementData::GetPaidRewards(HeroID heroId) const {
  std::vector<RewardData> rewards = EvolutionPackage(heroId, paidFragments, paidRewards);
  if (paidGems > 0) rewards.push_back({ItemType::GEM, paidGems});
  return WithVipPoints(rewards, priceUsd);
}

int EventEvolutionScrollOffer::VipPoints() const { return priceUsd > 0 ? VipUtils::GetVipPointByPrice(priceUsd) : 0; }

std::vector<RewardData> EventEvolutionScrollOffer::GetRewards() const {
  return WithVipPoints({{ItemType::SUMMON_SCROLL_LIMITED, quantityReceive}}, priceUsd);
}

RewardData EventHeroEvolutionData::GetDailyAdRewards(HeroID heroId) const {
  return RewardData(RewardHeroFragmentDetail{heroId}, dailyAdFragments);
}

std::vector<RewardData> EventHeroEvolutionData::GetSummonRewards(HeroID heroId, int times) {
  constexpr int kFragmentsOfSR = 20, kFragmentsOfR = 5;
  const StaticHeroData& heroes = GameData::staticData.units->heroes;
  const std::vector<const HeroData*> common = heroes.GetSummonPoolHeroes(Tier::R, true),
                                     rare = heroes.GetSummonPoolHeroes(Tier::SR, true);
  const auto oneOf = [](const auto& pool) { return pool.at(std::size_t(chance.Index(int(pool.size()))))->id; };
  std::vector<RewardData> rewards;
  for (int roll = 0; roll < times; ++roll) {
    const bool isRare = chance.Roll(RATE_SR);
    const HeroID drawn = !isRare ? oneOf(common) : chance.Roll(RATE_LIMITED_HERO) ? heroId : oneOf(rare);
    if (drawn != HeroID::NONE)
      rewards.emplace_back(RewardHeroFragmentDetail{drawn}, isRare ? kFragmentsOfSR : kFragmentsOfR);
  }
  return rewards;
}

const EventHeroEvolutionRemoteData* EventHeroEvolutionData::GetRemoteData(HeroID heroId) {
  const auto weeks = std::ranges::find(remoteData, heroId, &EventHeroEvolutionRemoteData::heroId);
  return weeks == remoteData.end() ? nullptr : &*weeks;
}

std::int64_t EventHeroEvolutionData::GetTimeBegin(HeroID heroId) {
  const EventHeroEvolutionRemoteData* weeks = GetRemoteData(heroId);
  return weeks ? weeks->timeBegin : 0;
}

bool EventHeroEvolutionData::IsOpen(HeroID heroId) {
  const EventHeroEvolutionRemoteData* weeks = GetRemoteData(heroId);
  return weeks && weeks->IsActivateNow();
}
