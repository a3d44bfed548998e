// Artifacts, gears, gemstones and outfits promise bonuses for duels, by their names alone. Somebody must use each.
#include <set>

#include "core/ids/artifacts.h"
#include "core/ids/heroes.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/units/artifact_data.h"
#include "data/units/static_unit_data.h"
#include "duel_fixture.h"

namespace {
using DuelBonuses = DuelTest;

TEST_F(DuelBonuses, CountForWhoeverHasThem) {
  std::set<StatsModifierType> promised;
  const auto add = [&](const StatsModifiers& bonuses) {
    for (const StatsModifier& bonus : bonuses) promised.insert(bonus.type);
  };
  for (const ArtifactData& artifact : *GameData::staticData.artifacts)
    add(artifact.GetModifiers(1, artifact.faction, true));
  for (const GearData& gear : GameData::staticData.gears->inventory) add(gear.GetModifiers(true));
  for (const GearSetData& set : GameData::staticData.gears->sets) add(set.GetBonus(true));
  for (const GemstoneData& gemstone : GameData::staticData.gemstones->gemstones) add(gemstone.GetModifiers(true));
  for (const HeroData& hero : GameData::staticData.units->heroes)
    for (const OutfitData& outfit : hero.outfits) add(outfit.bonusArena);

  auto& lantern = const_cast<ArtifactData&>(*GameData::staticData.artifacts->GetData(ArtifactID::MoorLantern));
  const auto usual = lantern.arenaStats;
  const auto fight = [&](std::uint64_t draw, StatsModifierType bonus) {
    constexpr float kSomeCrits = .3f, kMuch = 100;  // without the first, more damage by them is nothing
    lantern.arenaStats = {{StatsModifierType::CRIT_RATE_TB, kSomeCrits}, {bonus, kMuch}};
    Random lot(draw);
    std::vector<HeroID> heroes;
    for (const HeroData& hero : GameData::staticData.units->heroes)
      if (hero.id != HeroID::DALTON) heroes.push_back(hero.id);
    lot.Shuffle(heroes);
    TeamDataTB ours = Team({HeroID::DALTON, heroes[0], heroes[1], heroes[2], heroes[3], heroes[4]});
    ours.slots[0].heroData.artifact = ArtifactBattleData{lantern.id, 1};
    return Fight(Begin(ours, Team({heroes.begin() + 5, heroes.begin() + 11})));
  };
  for (const StatsModifierType bonus : promised) {
    constexpr std::uint64_t kDraws = 30;  // some need somebody who freezes, or who heals
    bool isFelt = false;
    for (std::uint64_t draw = 1; draw <= kDraws && !isFelt; ++draw)
      isFelt = fight(draw, bonus) != fight(draw, StatsModifierType::NONE);
    EXPECT_TRUE(isFelt) << NameOf(bonus);
  }
  lantern.arenaStats = usual;
}
}  // namespace
