#include "core/game_config.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/battle_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "data/units/team_data.h"
#include "player_fixture.h"

namespace {

class OwnedUnits : public PlayerTest {
protected:
  UserHero& Hero(HeroID id = HeroID::DALTON, Quality quality = Quality::COMMON, int level = 1) {
    user.heroes.ReceiveHero(id, quality, level);
    return *user.heroes.GetData(id);
  }
};

TEST_F(OwnedUnits, GrowOnlyWithinTheirGrade) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::COMMON, 58);
  hero.LevelUp(3);
  EXPECT_EQ(hero.level, 58);
  hero.LevelUp(2);
  hero.LevelUp(1);
  EXPECT_EQ(hero.level, 60);
  hero.Evolve();
  EXPECT_EQ(hero.GetMaxLevelUpgrade(), 80);
  hero.quality = int(Quality::IMMORTAL_VI);
  hero.Evolve();
  EXPECT_EQ(hero.quality, int(Quality::IMMORTAL_VI));
}

TEST_F(OwnedUnits, ResetTellsWhatWasSpentAndKeepsMythic) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::IMMORTAL_II, 4);
  const auto& costs = *GameData::staticData.heroLevelUpCost;
  EXPECT_EQ(hero.GetGoldUsed(),
            costs.GetGoldToNextLevel(1) + costs.GetGoldToNextLevel(2) + costs.GetGoldToNextLevel(3));
  const StaticUnitData& units = *GameData::staticData.units;
  EXPECT_EQ(hero.GetFragmentExtraUsed(), units.GetQualityData(Quality::MYTHIC).fragmentEvolveNextLevel +
                                             units.GetQualityData(Quality::IMMORTAL_I).fragmentEvolveNextLevel);
  hero.ResetLevel();
  EXPECT_EQ(hero.level, 1);
  EXPECT_EQ(hero.quality, int(Quality::MYTHIC));
  EXPECT_EQ(hero.GetGoldUsed() + hero.GetEvolutionStoneUsed(), 0);
}

TEST_F(OwnedUnits, GearsGoBackToTheStock) {
  UserHero& hero = Hero();
  user.gears.ReceiveGear(GearID::COMMON_1_WEAPON, 1);
  user.gears.ReceiveGear(GearID::RARE_1_WEAPON, 1);
  hero.EquipGear(GearID::COMMON_1_WEAPON);
  EXPECT_TRUE(hero.IsNotifyStrongerGear(GearSlotType::WEAPON));
  EXPECT_TRUE(hero.AutoEquipGears());
  EXPECT_FALSE(hero.AutoEquipGears());
  EXPECT_EQ(hero.GetEquippedGears(), std::vector{GearID::RARE_1_WEAPON});
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(GearID::COMMON_1_WEAPON), 1);
  hero.EquipGear(GearID::MYTHIC_1_WEAPON);  // there is none
  EXPECT_EQ(hero.GetEquippedGearBySlot(GearSlotType::WEAPON), GearID::RARE_1_WEAPON);
  hero.UnequipAllGears();
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(GearID::RARE_1_WEAPON), 1);
}

// A set that breaks must not cost more than the stronger pieces bring.
TEST_F(OwnedUnits, NeverLosePowerByTheirBestGears) {
  constexpr int kAllSlots = 0b1111;
  UserHero& hero = Hero(HeroID::DALTON, Quality::MYTHIC, 150);
  const std::vector<GearSetData>& sets = GameData::staticData.gears->sets;
  for (std::size_t worn = 0; worn < sets.size(); ++worn)
    for (std::size_t better = worn + 1; better < sets.size(); ++better)
      for (int slots = 1; slots <= kAllSlots; ++slots) {
        const std::vector<GearID> pieces = sets[better].GetListGearInSet();
        user.gears.unequipGears.clear();
        hero.gears.clear();
        for (const GearID gear : sets[worn].GetListGearInSet()) hero.gears.push_back(gear);
        for (std::size_t slot = 0; slot < pieces.size(); ++slot)
          if (slots >> slot & 1) user.gears.ReceiveGear(pieces[slot], 1);
        const float onLane = hero.GetCombatPower(false), inDuels = hero.GetCombatPower(true);
        EXPECT_TRUE(hero.AutoEquipGears());
        constexpr float kRounding = .9999f;
        EXPECT_GE(hero.GetCombatPower(false), onLane * kRounding) << sets[worn].GetName() << ", " << slots;
        EXPECT_GE(hero.GetCombatPower(true), inDuels * kRounding) << sets[worn].GetName() << ", " << slots;
      }
}

// Another phone has a newer version, with more gears, grades of signature items, and heroes.
TEST_F(OwnedUnits, LoseNothingThatOnlyANewerVersionKnows) {
  Hero().gears = {GearID::COMMON_1_WEAPON, 999, GearID::COMMON_1_HEAD, GearID::RARE_1_WEAPON};
  Hero().signatureLevel = 45;
  user.heroes.acquired[99] = UserHero(HeroID(99), Quality::COMMON, 1);
  user.heroes.acquired[99].gears = {998};
  user.turrets.acquired.begin()->second.gears = {999};
  ExpectError("Duplicate slot gear=WEAPON");
  Restart();
  for (int start = 1; start <= 2; ++start, Crash()) {  // a gear is in the bag once, or still on its hero
    EXPECT_EQ(Hero().GetEquippedGears(), (std::vector{GearID::COMMON_1_HEAD, GearID::RARE_1_WEAPON}));
    EXPECT_TRUE(user.turrets.acquired.begin()->second.gears.empty());
    EXPECT_EQ(user.heroes.acquired[99].gears, std::vector<SavedId>{998});
    EXPECT_EQ(ToText(user.gears.unequipGears), R"({"z999":2,"z100":1})");
    EXPECT_EQ(Hero().signatureLevel, 45);
    EXPECT_EQ(Hero().GetBattleHeroData().signatureItemLevel, UserHero::kMaxSignatureLevel);
  }
}

TEST_F(OwnedUnits, GemstonesFillFreeSlots) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::MYTHIC, 200);
  hero.addedGemstones = {};
  EXPECT_EQ(hero.AddGemstone(GemstoneID::RUBY_LEVEL_1), 0);
  EXPECT_EQ(hero.AddGemstone(GemstoneID::RUBY_LEVEL_1), 1);
  EXPECT_EQ(hero.AddGemstone(GemstoneID::RUBY_LEVEL_1), 2);
  EXPECT_EQ(hero.AddGemstone(GemstoneID::RUBY_LEVEL_1), -1);
  hero.RemoveGemstone(1);
  EXPECT_EQ(hero.AddGemstone(GemstoneID::NONE), -1);
  EXPECT_EQ(hero.AddGemstone(GemstoneID::RUBY_LEVEL_2), 1);
}

TEST_F(OwnedUnits, TheBestUnusedGemstonesAreChosen) {
  Hero(HeroID::PAVEL, Quality::MYTHIC, 200);
  UserHero& hero = Hero(HeroID::DALTON, Quality::MYTHIC, 200);
  user.items.ReceiveGemstone(GemstoneID::RUBY_LEVEL_1, 5);
  user.items.ReceiveGemstone(GemstoneID::RUBY_LEVEL_3, 2);
  user.heroes.GetData(HeroID::PAVEL)->AddGemstone(GemstoneID::RUBY_LEVEL_3);
  EXPECT_TRUE(hero.AutoEquipGemstones(true));
  EXPECT_FALSE(hero.AutoEquipGemstones(true));
  EXPECT_EQ(ToText(hero.addedGemstones), R"({"z0":33,"z1":31,"z2":31})");
}

TEST_F(OwnedUnits, GemstonesOfHigherLevelsTakeThePlaceOfOthers) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::MYTHIC, 200);
  const auto wear = [&](std::vector<GemstoneID> stones) {
    hero.addedGemstones = {};
    for (const GemstoneID stone : stones) hero.AddGemstone(stone);
  };
  user.items.ReceiveGemstone(GemstoneID::RUBY_LEVEL_3, 1);
  user.items.ReceiveGemstone(GemstoneID::DIAMOND_LEVEL_3, 1);
  wear({GemstoneID::DIAMOND_LEVEL_5, GemstoneID::DIAMOND_LEVEL_1, GemstoneID::RUBY_LEVEL_3});
  EXPECT_TRUE(hero.ExchangeGemstones());
  EXPECT_EQ(hero.addedGemstones.at(0), int(GemstoneID::DIAMOND_LEVEL_5));
  EXPECT_EQ(hero.addedGemstones.at(1), int(GemstoneID::DIAMOND_LEVEL_3));
  EXPECT_FALSE(hero.ExchangeGemstones());

  wear({GemstoneID::RUBY_LEVEL_1});
  user.items.ReceiveGemstone(GemstoneID::SAPPHIRE_LEVEL_5, 1);
  EXPECT_TRUE(hero.ExchangeGemstones());
  EXPECT_EQ(hero.addedGemstones.at(0), int(GemstoneID::RUBY_LEVEL_3)) << "a sapphire doesn't make him stronger";

  wear({GemstoneID::DIAMOND_LEVEL_1, GemstoneID::DIAMOND_LEVEL_3, GemstoneID::RUBY_LEVEL_3});
  EXPECT_FALSE(hero.ExchangeGemstones()) << "nor would it be better than the diamond that somebody chose";

  wear({GemstoneID::RUBY_LEVEL_1});
  hero.level = 1;
  EXPECT_FALSE(hero.ExchangeGemstones()) << "he may wear no better one";
  EXPECT_EQ(hero.addedGemstones.size(), 1u);
}

TEST_F(OwnedUnits, StonesThatAddNoPowerGiveWayOnlyToMuchBetterOnes) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::MYTHIC, 320);
  for (const GemstoneID worn : {GemstoneID::SAPPHIRE_LEVEL_3, GemstoneID::DIAMOND_LEVEL_3}) {
    hero.addedGemstones = {};
    hero.AddGemstone(worn);
    user.items.gemstones.clear();
    user.items.ReceiveGemstone(GemstoneID::AMETHYST_LEVEL_4, 1);
    EXPECT_FALSE(hero.ExchangeGemstones()) << "a ruby of the third level would bring more";
    user.items.ReceiveGemstone(GemstoneID::RUBY_LEVEL_5, 1);
    EXPECT_TRUE(hero.ExchangeGemstones());
  }
}

// What a stone adds depends on all else that is worn.
TEST_F(OwnedUnits, NeverLosePowerByBetterGemstones) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::IMMORTAL_II, 240);
  for (const GearID gear : GameData::staticData.gears->sets.back().GetListGearInSet()) hero.gears.push_back(gear);
  const std::vector<GemstoneData>& stones = GameData::staticData.gemstones->gemstones;
  for (const GemstoneData& worn : stones)
    for (const GemstoneData& found : stones) {
      hero.addedGemstones = {};
      hero.AddGemstone(worn.id);
      user.items.gemstones.clear();
      user.items.ReceiveGemstone(found.id, 1);
      const float onLane = hero.GetCombatPower(false), inDuels = hero.GetCombatPower(true);
      hero.ExchangeGemstones();
      EXPECT_GE(hero.GetCombatPower(false), onLane) << int(worn.id) << " for " << int(found.id);
      EXPECT_GE(hero.GetCombatPower(true), inDuels) << int(worn.id) << " for " << int(found.id);
    }
}

TEST_F(OwnedUnits, EvolveForFragmentsAndStonesOfTheirFaction) {
  Hero(HeroID::DALTON, Quality::UNCOMMON);
  user.heroes.ReceiveFragments(HeroID::DALTON, 10);
  EXPECT_FALSE(user.heroes.IsReadyEvolve(HeroID::DALTON));
  user.items.Receive(ItemType::EVOLUTION_STONE_LIGHT, 1);
  user.heroes.ConsumeFragments(HeroID::DALTON, 1);
  EXPECT_FALSE(user.heroes.IsNotifyReadyEvolve());
  user.heroes.ReceiveFragments(HeroID::DALTON, 1);
  EXPECT_TRUE(user.heroes.IsNotifyReadyEvolve());
  user.heroes.ConsumeFragments(HeroID::DALTON, 20);
  EXPECT_EQ(user.heroes.GetQuantityFragmentHave(HeroID::DALTON), 0);
  EXPECT_FALSE(user.heroes.fragments.Has(HeroID::DALTON));
}

TEST_F(OwnedUnits, AreSummonedForFragmentsOrAds) {
  user.heroes.ReceiveFragments(HeroID::RAIZIN, 4);
  EXPECT_FALSE(user.heroes.IsReadySummon(HeroID::RAIZIN));
  user.heroes.ReceiveFragments(HeroID::RAIZIN, 1);
  EXPECT_TRUE(user.heroes.IsReadySummon(HeroID::RAIZIN));
  Hero(HeroID::RAIZIN);
  EXPECT_FALSE(user.heroes.IsReadySummon(HeroID::RAIZIN));
  for (int ad = 0; ad < 3; ++ad) user.heroes.ViewAdsGetHero(HeroID::JAKE);
  EXPECT_TRUE(user.heroes.IsReadySummon(HeroID::JAKE));
}

TEST_F(OwnedUnits, OfANewPlayerAreThoseOfTheConfiguration) {
  EXPECT_TRUE(user.heroes.acquired.empty());  // else the first lessons are skipped

  GameConfig& config = *GameConfig::Instance();
  config.startingHeroes = FromText<std::vector<StartingUnit<HeroID>>>(
      R"([{"id": "PAVEL", "level": 3}, {"id": "NONE"}, {"id": "PAVEL", "level": 7}])", "heroes", Reading::CONTENT);
  config.unlockOutfits = {{HeroID::DALTON, 1}};
  user.heroes.InitData();
  EXPECT_EQ(user.heroes.acquired.size(), 2u);
  EXPECT_EQ(user.heroes.GetData(HeroID::PAVEL)->level, 7);
  EXPECT_TRUE(user.heroes.IsAcquiredOutfit(HeroID::DALTON, 1));
}

TEST_F(OwnedUnits, OfADeveloperAreManyAndGrown) {
  GameConfig::Instance()->buildMode = BuildMode::Developer;
  user.heroes.InitData();
  EXPECT_GE(user.heroes.acquired.size(), 6u);  // a full team
  for (const auto& [id, hero] : user.heroes.acquired)
    EXPECT_TRUE(hero.level >= 120 && hero.level <= hero.GetMaxLevelUpgrade()) << id;
}

TEST_F(OwnedUnits, AnOutfitBringsItsHero) {
  EXPECT_TRUE(user.heroes.IsAcquiredOutfit(HeroID::NYX, 0));
  user.heroes.UnlockHeroOutfit(HeroID::NYX, 3);
  user.heroes.UnlockHeroOutfit(HeroID::NYX, 3);
  EXPECT_EQ(user.heroes.GetData(HeroID::NYX)->level, 1);
  EXPECT_EQ(ToText(user.heroes.acquiredOutfits), R"({"38":[3]})");
  user.heroes.GetData(HeroID::NYX)->SetOutfit(4);
  EXPECT_EQ(user.heroes.GetUsingOutfit(HeroID::NYX), 0);
  user.heroes.GetData(HeroID::NYX)->SetOutfit(3);
  EXPECT_EQ(user.heroes.GetUsingOutfit(HeroID::NYX), 3);
}

TEST_F(OwnedUnits, TheBestTeamIsRemembered) {
  for (int id = 1; id <= 8; ++id) Hero(HeroID(id), Quality::COMMON, id * 5);
  const TeamDataTB team = user.heroes.GetMostPowerTeamDataTB();
  ASSERT_EQ(team.slots.size(), 6);
  EXPECT_EQ(team.slots[0].heroData.id, HeroID::RAMBO);
  user.heroes.CheckPowerTeamTB();
  const int best = user.heroes.highestTeamPower;
  EXPECT_EQ(best, int(team.GetBattlePower()));
  user.heroes.GetData(HeroID::RAMBO)->ResetLevel();
  user.heroes.CheckPowerTeamTB();
  EXPECT_EQ(user.heroes.highestTeamPower, best);
  EXPECT_EQ(user.heroes.GetHighestLevelHeroes(2)[0]->id, int(HeroID::JUSTER));
}

TEST_F(OwnedUnits, AFullTeamGainsFromItsFactions) {
  using enum StatsModifierType;
  TeamDataTB duel;
  for (const HeroID id : {HeroID::PAVEL, HeroID::TRISTINA, HeroID::MINA, HeroID::NATRA, HeroID::KAIN})
    duel.slots.push_back({.heroData = {{}, id}});
  EXPECT_TRUE(duel.GetModifiers().empty());
  duel.slots.push_back({.heroData = {{}, HeroID::LILY}});
  const StatsModifiers gained = duel.GetModifiers();
  ASSERT_EQ(gained.size(), 3);
  EXPECT_EQ(gained[0].type, ATTACK_PERCENT_TB);
  EXPECT_FLOAT_EQ(gained[0].value, 0.12f + 5 * 0.01f);  // five of fire, and each one's own
  EXPECT_EQ(gained[2].type, DEF_BREAK_TB);

  TeamData lane;
  lane.turret = BattleTurretData{{}, TurretID::GATLING};
  for (int slot = 0; slot < 4; ++slot) lane.heroes[slot] = duel.slots[std::size_t(slot)].heroData;
  EXPECT_EQ(lane.GetFactionBonus(), FactionBonusType::SAME_5);
  EXPECT_EQ(lane.GetModifiers().size(), 2);
  EXPECT_GT(lane.GetBattlePower(), 50);
  TeamData withoutTurret = lane;
  withoutTurret.turret.reset();
  EXPECT_EQ(withoutTurret.GetFactionBonus(), FactionBonusType::NONE);

  lane.heroes.clear();
  for (const HeroID id : {HeroID::DALTON, HeroID::MAREK, HeroID::YURI})
    lane.heroes[int(lane.heroes.size())] = BattleHeroData{{}, id};
  constexpr FactionType kLight = FactionType::LIGHT;
  EXPECT_EQ(lane.GetFactions(), (std::vector{kLight, kLight, kLight, FactionType::FIRE}))
      << "those of the bonus come first";
}

TEST_F(OwnedUnits, AreSavedAsTheyAlwaysWere) {
  UserHero& hero = Hero(HeroID::DALTON, Quality::RARE, 7);
  hero.AddGemstone(GemstoneID::RUBY_LEVEL_1);
  hero.gears = {GearID::COMMON_1_HEAD};
  EXPECT_EQ(ToText(hero),
            R"({"id":1,"quality":2,"level":7,"usingOutfit":0,"addedGemstones":{"z0":31},"gears":["z101"],)"
            R"("signatureLevel":0})");
  Restart();
  EXPECT_EQ(user.heroes.GetData(HeroID::DALTON)->gears.size(), 1);
  EXPECT_TRUE(ToText(user.heroes).starts_with(R"({"highestTeamPower":)"));
  EXPECT_EQ(ToText(user.castle), R"({"level":1,"mpLevel":1,"regenMpLevel":1})");
}

TEST_F(OwnedUnits, StoredCastlesKeepWithinTheirLimits) {
  user.castle.level = 250, user.castle.mpLevel = 95, user.castle.regenMpLevel = 25;
  user.castle.ValidateData();
  EXPECT_EQ(ToText(user.castle), R"({"level":200,"mpLevel":90,"regenMpLevel":20})");
}
}  // namespace
