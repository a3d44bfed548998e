#include <limits>
#include <ranges>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/static_value.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/item_utils.h"
#include "data/records/package_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/user_turret_data.h"
#include "data/reward_details.h"
#include "data/rules/chest_utils.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
using Rewards = std::vector<RewardData>;

int FragmentsInsteadOf(Tier tier) {  // of a unit that the player already has
  return tier == Tier::R ? StaticValue::FRAGMENTS_TIER_R : StaticValue::FRAGMENTS_TIER_SR;
}

RewardData HeroFragments(HeroID id, int quantity) { return RewardData(RewardHeroFragmentDetail{id}, quantity); }
RewardData TurretFragments(TurretID id, int quantity) { return RewardData(RewardTurretFragmentDetail{id}, quantity); }

// Of a heap, each draw stands for an equal share.
template <class Draw>
Rewards DrawEach(int quantity, Draw draw) {
  constexpr int kMostDraws = 10'000;
  const int draws = std::min(quantity, kMostDraws);
  Rewards drawn;
  for (int i = 0; i < draws; ++i) {
    RewardData& one = drawn.emplace_back(draw());
    const std::int64_t share = quantity / draws + (i < quantity % draws);
    one.quantity = int(std::min<std::int64_t>(one.quantity * share, std::numeric_limits<int>::max()));
  }
  return drawn;
}
RewardData OneOf(ItemType first, ItemType last) { return {ItemType(chance.Whole(int(first), int(last))), 1}; }

// ---- what the player already has
Rewards Identify(const RewardHeroDetail& hero, const RewardData& item) {
  const HeroData* data = GameData::staticData.units->GetHeroData(hero.id);
  if (!data || !User().heroes.IsAcquired(hero.id)) return {item};
  return {HeroFragments(hero.id, FragmentsInsteadOf(data->tier))};
}
Rewards Identify(const RewardTurretDetail& turret, const RewardData& item) {
  const TurretData* data = GameData::staticData.units->GetTurretData(turret.id);
  if (!data || !User().turrets.IsAcquired(turret.id)) return {item};
  return {TurretFragments(turret.id, FragmentsInsteadOf(data->tier))};
}
Rewards Identify(const RewardOutfitDetail& outfit, const RewardData& item) {
  if (outfit.outfitId == 0 || !User().heroes.IsAcquiredOutfit(outfit.heroId, outfit.outfitId)) return {item};
  return {HeroFragments(outfit.heroId, StaticValue::FRAGMENT_RETURN_IF_OUTFIT_ACQUIRED)};
}
Rewards Identify(const RewardFrameDetail& frame, const RewardData& item) {
  constexpr int kGemsInstead = 500;  // which cost as much as a frame
  if (!User().profile.IsAcquiredFrame(int(frame.id))) return {item};
  return {{ItemType::GEM, kGemsInstead}};
}

// ---- what is drawn
Rewards Identify(const RewardHeroFragmentDetail& hero, const RewardData& item) {
  if (hero.id != HeroID::NONE) return {item};
  const auto& heroes = GameData::staticData.units->heroes;
  const HeroData* drawn = heroes.GetSummonRandomHeroID(hero.tierRandom, !hero.isHideHeroSpecial);
  return drawn ? Rewards{HeroFragments(drawn->id, item.quantity)} : Rewards();
}
Rewards Identify(const RewardTurretFragmentDetail& turret, const RewardData& item) {
  if (turret.id != TurretID::NONE) return {item};
  const TurretData* drawn = GameData::staticData.units->turrets.GetSummonRandomTurretID(turret.tierRandom);
  return drawn ? Rewards{TurretFragments(drawn->id, item.quantity)} : Rewards();
}
Rewards Identify(const RewardGemstoneDetail& gemstone, const RewardData& item) {
  if (gemstone.id != GemstoneID::NONE) return {item};
  Rewards drawn = DrawEach(item.quantity, [&]() -> RewardData {
    const GemstoneID id = GameData::staticData.gemstones->GetRandomGemstone(std::max(gemstone.level, 1));
    return RewardData(RewardGemstoneDetail{id}, 1);
  });
  std::erase_if(drawn, [](const RewardData& one) { return one.gemstoneDetail->id == GemstoneID::NONE; });
  return drawn;
}
Rewards Identify(const RewardGearChestDetail& chest, const RewardData& item) {
  if (chest.id == GearSetID::NONE || !GameData::staticData.gears->GetSetData(chest.id)) return {};
  return DrawEach(item.quantity, [&]() -> RewardData {
    return RewardData(RewardGearDetail{GameData::staticData.gears->GetRandomGearBySet(chest.id)->id}, 1);
  });
}

// ---- others
Rewards Identify(const RewardGearDetail&, const RewardData& item) { return {item}; }
Rewards Identify(const RewardArtifactDetail&, const RewardData& item) { return {item}; }
Rewards Identify(MissingDetail, const RewardData& item) { return {item}; }
Rewards Identify(NoDetail, const RewardData& item) {
  const int quantity = item.quantity;
  switch (item.type) {
    case ItemType::GOLD_MULTIPLY_BY_IDLE: return {{ItemType::GOLD, CampaignUtils::GetIdleGold(float(quantity))}};
    case ItemType::TOKEN_MULTIPLY_BY_IDLE:
      return {{ItemType::TOKEN_LEVEL_UP, CampaignUtils::GetIdleTokens(float(quantity))}};
    case ItemType::CHEST_BATTLE_PASS_NORMAL: return DrawEach(quantity, BattlePassData::GetChestNormalRewards);
    case ItemType::EVOLUTION_STONE_RANDOM:
      return DrawEach(quantity, [] { return OneOf(ItemType::EVOLUTION_STONE_FIRE, ItemType::EVOLUTION_STONE_DARK); });
    case ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_RANDOM:
      return DrawEach(quantity, [] {
        return OneOf(ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_FIRE, ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_DARK);
      });
    default: return {item};
  }
}
}  // namespace

std::vector<RewardData> ItemUtils::IdentifyItems(const std::vector<RewardData>& rewards) {
  Rewards items;
  for (const RewardData& reward : rewards) {
    const Rewards concrete = WithDetail(reward, [&](const auto& detail) { return Identify(detail, reward); });
    items.insert(items.end(), concrete.begin(), concrete.end());
  }
  return Shorten(items);
}

std::vector<RewardData> ItemUtils::InsteadOfOwned(std::vector<RewardData> rewards) {
  constexpr ItemType kHadOnce[] = {ItemType::HERO, ItemType::TURRET, ItemType::OUTFIT, ItemType::AVATAR_FRAME};
  for (RewardData& reward : rewards)
    if (std::ranges::count(kHadOnce, reward.type) > 0) reward = IdentifyItems({reward}).at(0);
  return rewards;
}

std::vector<RewardData> ItemUtils::AsPaid(std::vector<RewardData> rewards, const std::string& product) {
  const auto newestFirst = User().purchases.paid | std::views::reverse;
  const auto last = std::ranges::find(newestFirst, product, &PaidPurchase::product);
  const CampaignStageData* stage =
      last == newestFirst.end() ? nullptr : GameData::staticData.campaign->GetStageData(last->stageId);
  const auto isMissing = [](const auto& newOnes, const auto& one) {
    return newOnes && std::ranges::count(*newOnes, one) == 0;
  };
  const auto cameAsFragments = [&](const RewardData& reward) {
    if (last == newestFirst.end()) return false;
    if (reward.heroDetail) return isMissing(last->newHeroes, int(reward.heroDetail->id));
    if (reward.turretDetail) return isMissing(last->newTurrets, int(reward.turretDetail->id));
    return reward.outfitDetail && isMissing(last->newOutfits, *reward.outfitDetail);
  };
  for (RewardData& reward : rewards)
    reward = cameAsFragments(reward) ? IdentifyItems({reward}).at(0) : reward.AsShown(stage);
  return rewards;
}
