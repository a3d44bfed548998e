#include "data/items/item_data.h"

#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"

StaticItemData::StaticItemData() : StaticTable("tables/items/plain", {.isError = false}) {
  Read<ItemData>("tables/items/composite");
  Read<EvolutionStoneData>("tables/items/evolution_stones");
  Read<CardChoiceItemData>("tables/items/choices");
  Read<CardSelectHeroData>("tables/items/hero_cards");
}

std::string ItemData::GetName() const { return Localize(displayName); }
std::string ItemData::GetDescription() const { return Localize(description, value); }
std::string ItemData::Icon() const { return icon.empty() ? Format("item/{0}", int(type)) : icon; }

// ---- evolution stones
std::string EvolutionStoneData::GetName() const {
  if (faction == FactionType::NONE) return ItemData::GetName();
  return Format("{0} - {1}", ItemData::GetName(), GetFactionName());
}

std::string EvolutionStoneData::GetFactionName() const {
  const FactionData* data = GameData::staticData.factions->GetData(faction);
  return data ? Localize(data->factionName) : "";
}

std::string EvolutionStoneData::GetDescription() const {
  if (faction == FactionType::NONE) return ItemData::GetDescription();
  const std::string color = GameData::staticData.factions->GetData(faction)->TextColor();
  return Localize(description, Format("<color=#{0}>{1}</color>", color, GetFactionName()));
}

ItemType EvolutionStoneData::GetStoneItemType(FactionType faction) {
  if (faction == FactionType::NONE) return ItemType::GOLD;
  return ItemType(int(ItemType::EVOLUTION_STONE_RANDOM) + int(faction));
}

// ---- cards to choose from
std::vector<RewardData> CardSelectHeroData::GetPoolRewards() const {
  constexpr int kOfRareHero = 30;
  const int ofOthers = isSpecial ? 40 : 30;
  std::vector<RewardData> pool = rewards;
  const StaticUnitData& units = *GameData::staticData.units;
  for (const TurretData& turret : units.turrets) pool.emplace_back(RewardTurretFragmentDetail{turret.id}, ofOthers);

  for (const Tier tier : {Tier::SR, Tier::R}) {
    std::vector<const HeroData*> heroes = units.heroes.GetSummonPoolHeroes(tier, isSpecial);
    std::stable_sort(heroes.begin(), heroes.end(),
                     [](const HeroData* a, const HeroData* b) { return a->factionType < b->factionType; });
    for (const HeroData* hero : heroes)
      pool.emplace_back(RewardHeroFragmentDetail{hero->id}, tier == Tier::SR ? kOfRareHero : ofOthers);
  }
  return pool;
}
