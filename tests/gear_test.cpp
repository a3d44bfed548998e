#include <gtest/gtest.h>

#include <map>

#include "../tools/lane_player.h"
#include "core/ids/heroes.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_gear_data.h"
#include "data/user_data.h"

namespace {
const StaticGearData& Gears() { return *GameData::staticData.gears; }

std::map<StatsModifierType, float> ByType(const StatsModifiers& modifiers) {
  std::map<StatsModifierType, float> sums;
  for (const StatsModifier& modifier : modifiers) sums[modifier.type] += modifier.value;
  return sums;
}
}  // namespace

TEST(Gears, AHigherIdIsStrongerInItsSlot) {
  EXPECT_EQ(Gears().inventory.size(), 76u);
  EXPECT_EQ(Gears().sets.size(), 19u);
  for (const GearData& gear : Gears().inventory)
    for (const GearData& weaker : Gears().inventory)
      if (weaker.id < gear.id && weaker.SlotType() == gear.SlotType())
        for (const bool isTurnBased : {false, true}) {
          const auto stats = ByType(gear.GetModifiers(isTurnBased));
          for (const auto& [type, value] : ByType(weaker.GetModifiers(isTurnBased))) EXPECT_GT(stats.at(type), value);
        }
}

// They cost the same. Left out is what power doesn't show: the castle's strength, and who acts first in a duel.
TEST(Gears, OfOneSetAreNeverNextToNothingBesideItsWeapon) {
  const auto power = [](const StatsModifiers& bonuses, bool isTurnBased) {
    float sum = 0;
    for (const HeroData& hero : GameData::staticData.units->heroes)
      sum += StatsUtils::CalculateHeroStats(hero.id, Quality::RARE, 80, bonuses).GetCombatPower(isTurnBased);
    return sum;
  };
  for (const GearSetData& set : Gears().sets) {
    const auto gain = [&](GearSlotType slot, bool isTurnBased) {
      const GearData& gear = *Gears().GetGearData(set.GetListGearInSet().at(std::size_t(slot)));
      return power(gear.GetModifiers(isTurnBased), isTurnBased) - power({}, isTurnBased);
    };
    using enum GearSlotType;
    EXPECT_GT(5 * gain(HEAD, false), gain(WEAPON, false)) << set.GetName();
    EXPECT_GT(5 * gain(BOOTS, false), gain(WEAPON, false)) << set.GetName();
    EXPECT_GT(5 * gain(HEAD, true), gain(WEAPON, true)) << set.GetName();
  }
}

// What the heroes do and what the castle bears, together: one set may help the castle more than the next.
TEST(Gears, OfABetterSetHoldTheLaneBetter) {
  constexpr float kWearers = 5;  // each strengthens the castle
  float strengthBefore = 0;
  for (const GearSetData& set : Gears().sets) {
    const std::vector<GearID> worn = set.GetListGearInSet();
    StatsModifiers bonuses = GearUtils::GetModifierSetBonus(worn, false);
    for (const GearID gear : worn) bonuses += Gears().GetGearData(gear)->GetModifiers(false);
    const Stats hero = StatsUtils::CalculateHeroStats(HeroID::DALTON, Quality::RARE, 80, bonuses);
    const float strength = hero.GetCombatPower(false) * (1 + kWearers * hero.buffCastleHp);
    EXPECT_GT(strength, strengthBefore) << set.GetName();
    strengthBefore = strength;
  }
}

TEST(Gears, AreForgedFromWeakerOnesOfTheirSlotAndNeverSoldForMoreThanTheyCost) {
  for (const GearData& gear : Gears().inventory) {
    const GearData* material = Gears().Find(gear.MaterialGearID());
    if (!material) continue;
    EXPECT_LT(material->id, gear.id);
    EXPECT_EQ(material->SlotType(), gear.SlotType());
    EXPECT_LE(gear.setData->goldSell, 3 * (gear.setData->goldForge + material->setData->goldSell));
  }
  EXPECT_EQ(Gears().GetGearData(GearID::COMMON_1_HEAD)->MaterialGearID(), GearID::NONE);
}

TEST(Gears, ShowTheirStarsInTheirNames) {
  const GearData& boots = *Gears().GetGearData(GearID::LEGENDARY_3_BOOTS);
  EXPECT_EQ(boots.GetName(), "Warden's Stride III");
  EXPECT_EQ(boots.Stars(), 3);
  EXPECT_EQ(boots.setData->maxStars, 4);
  EXPECT_EQ(Gears().GetSetData(GearSetID::MYTHIC_6)->GetSetName(), "Fell King Set Bonus - VI");
  EXPECT_EQ(Gears().GetSetData(GearSetID::MYTHIC_6)->GetName(), "Fell King VI");
}

TEST(Gears, GiveABonusForEachPieceOfASetBeyondTheFirst) {
  using enum GearID;
  const struct {
    std::vector<GearID> worn;
    std::size_t bonuses;
  } cases[]{{{}, 0},
            {{LEGENDARY_3_WEAPON, ELITE_2_HEAD}, 0},
            {{LEGENDARY_3_WEAPON, LEGENDARY_3_HEAD, LEGENDARY_3_BOOTS, ELITE_2_ARMOR}, 2},
            {{ELITE_2_WEAPON, ELITE_2_HEAD, RARE_1_ARMOR, RARE_1_BOOTS}, 2},
            {{LEGENDARY_3_WEAPON, LEGENDARY_3_HEAD, LEGENDARY_3_ARMOR, LEGENDARY_3_BOOTS}, 3},
            {{NONE, GearID(99999), RARE_1_HEAD, RARE_1_BOOTS}, 1}};
  for (const auto& [worn, bonuses] : cases)
    for (const bool isTurnBased : {false, true})
      EXPECT_EQ(GearUtils::GetModifierSetBonus(worn, isTurnBased).size(), bonuses);
}

TEST(UserGears, AreCountedUntilTheLastOneIsGone) {
  UserGearData gears;
  gears.ReceiveGear(GearID::NONE, 5);
  gears.ReceiveGear(GearID::COMMON_1_WEAPON, 0);
  gears.ConsumeGear(GearID::COMMON_1_WEAPON, 1);
  EXPECT_FALSE(gears.isDataChanged);

  gears.ReceiveGear(GearID::ELITE_2_WEAPON, 1);
  gears.ReceiveGear(GearID::LEGENDARY_1_WEAPON, 2);
  gears.ReceiveGear(GearID::MYTHIC_1_BOOTS, 1);
  EXPECT_EQ(gears.GetStrongestAvailableGear(GearSlotType::WEAPON), GearID::LEGENDARY_1_WEAPON);
  gears.ConsumeGear(GearID::LEGENDARY_1_WEAPON, 3);
  EXPECT_EQ(gears.GetStrongestAvailableGear(GearSlotType::WEAPON), GearID::ELITE_2_WEAPON);
  EXPECT_EQ(gears.GetStrongestAvailableGear(GearSlotType::HEAD), GearID::NONE);
  EXPECT_EQ(gears.unequipGears.size(), 2u);
}

TEST(UserGears, TellWhenAHeldPieceCouldBeForgedAgain) {
  UserGearData gears;
  gears.ReceiveGear(GearID::COMMON_1_HEAD, 3);
  EXPECT_FALSE(gears.IsNotifyForge(GearSlotType::HEAD));
  gears.ReceiveGear(GearID::UNCOMMON_1_HEAD, 1);
  EXPECT_TRUE(gears.IsNotifyForge(GearSlotType::HEAD));
  gears.ConsumeGear(GearID::COMMON_1_HEAD, 1);
  EXPECT_FALSE(gears.IsNotifyForge(GearSlotType::HEAD));
}

TEST(Gemstones, AddTheStatOfTheirKindByTheirLevel) {
  const StaticGemstoneData& gemstones = *GameData::staticData.gemstones;
  EXPECT_EQ(gemstones.gemstones.size(), 30u);
  const GemstoneData& ruby = *gemstones.GetData(GemstoneID::RUBY_LEVEL_3);
  EXPECT_EQ(ruby.GetTitle(), "Ruby Level 3");
  EXPECT_EQ(ruby.GetModifiers(false).at(0).type, StatsModifierType::ATTACK_PERCENT);
  EXPECT_EQ(ruby.GetModifiers(false).at(0).value, ruby.typeData->bonusValues[2]);
  for (int i = 0; i < 50; ++i) EXPECT_EQ(int(gemstones.GetRandomGemstone(5)) % 10, 5);
  EXPECT_EQ(gemstones.GetRandomGemstone(6), GemstoneID::NONE);
}

// An amethyst adds points, a ruby a share: half-way to the next stones their wearer gains about as much by either.
TEST(Gemstones, AddAboutAsMuchAttackByPointsAsByShares) {
  const auto attackWith = [](GemstoneType kind, int level, bool isTurnBased) {
    const GemstoneData& stone = *GameData::staticData.gemstones->GetData(GemstoneID(int(kind) * 10 + level));
    constexpr int kLevelsToNext = 40;
    const int wearer = stone.levelData->levelRequire + kLevelsToNext / 2;
    float attack = 0;
    for (const HeroData& hero : GameData::staticData.units->heroes) {
      const Stats stats =
          StatsUtils::CalculateHeroStats(hero.id, LowestQuality(wearer), wearer, stone.GetModifiers(isTurnBased));
      attack += isTurnBased ? stats.attackTB : stats.attack;
    }
    return attack;
  };
  for (const bool isTurnBased : {false, true})
    for (int level = 1; level <= 5; ++level) {
      const float plain = attackWith(GemstoneType::DIAMOND, level, isTurnBased);
      const float points = attackWith(GemstoneType::AMETHYST, level, isTurnBased) - plain;
      const float share = attackWith(GemstoneType::RUBY, level, isTurnBased) - plain;
      EXPECT_GT(points, share / 2) << level << (isTurnBased ? " in duels" : " on the lane");
      EXPECT_LT(points, share * 2) << level << (isTurnBased ? " in duels" : " on the lane");
    }
}

TEST(Gemstones, TellOfTurnBasedBattlesOnceThePlayerKnowsThem) {
  const GemstoneData& amethyst = *GameData::staticData.gemstones->GetData(GemstoneID::AMETHYST_LEVEL_3);
  User().campaign.currentStageId = 310;
  EXPECT_EQ(amethyst.GetDescriptionAllModes(), "Attack +2,800");
  User().campaign.currentStageId = 311;
  EXPECT_EQ(amethyst.GetDescriptionAllModes(), "Campaign: Attack +2,800\nArena: Attack +70");
  User().Forget();
}
