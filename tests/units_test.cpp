#include "data/skills/skill_data_tb.h"
#include "data/units/factions.h"
#include "data/units/guild_boss_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "engine_fixture.h"

namespace {
using enum StatsModifierType;
const StaticUnitData& Units() { return *GameData::staticData.units; }

TEST(Stats, ModifiersAddThenRaiseThenScale) {
  const struct {
    const char* what;
    float Stats::* stat;
    float base;
    StatsModifiers modifiers;
    float result;
  } cases[] = {{"amount, then percentages",
                &Stats::attack,
                100,
                {{ATTACK_PERCENT, .1f}, {ATTACK, 5}, {ATTACK_PERCENT, .1f}},
                126},
               {"a factor", &Stats::attack, 100, {{SCALE_ATTACK, .5f}, {ATTACK, 20}}, 60},
               {"no factor of 0 or less", &Stats::attack, 100, {{SCALE_ATTACK, -2}, {SCALE_ATTACK, 0}}, 100},
               {"turn-based factors say how much more",
                &Stats::attackTB,
                100,
                {{SCALE_ATTACK_TB, .5f}, {SCALE_ATTACK_TB, .5f}},
                225},
               {"no attack speed of 0", &Stats::attackPerSecond, 0, {}, .1f},
               {"no standing still", &Stats::moveSpeed, 1, {{MOVE_SPEED, -3}}, .05f},
               {"nobody shoots out of the lane", &Stats::attackRange, 12, {}, 10.5f},
               {"defence is pierced by modifiers only", &Stats::defensePierce, .5f, {{DEF_BREAK, .2f}}, .2f},
               {"nobody is invulnerable", &Stats::reduceDamageTaken, 0, {{DAMAGE_REDUCTION, 1.2f}}, .85f},
               {"in turns some are", &Stats::reduceDamageTakenTB, 0, {{DAMAGE_REDUCTION_TB, 1.2f}}, 1.2f},
               {"an unknown kind changes nothing", &Stats::attack, 100, {{StatsModifierType(77), 5}, {NONE, 5}}, 100}};
  for (const auto& [what, stat, start, modifiers, result] : cases) {
    Stats base;
    base.*stat = start;
    EXPECT_FLOAT_EQ(StatsUtils::ApplyModifiers(base, modifiers).*stat, result) << what;
  }
}

TEST(Stats, HealingByShareFollowsTheFinalHp) {
  Stats base;
  base.maxHp = 500;
  const StatsModifiers modifiers{{REGEN_HP_BY_PERCENT_MAX_HP, .01f}, {MAX_HP_PERCENT, 1}, {SCALE_HP, 2}};
  EXPECT_FLOAT_EQ(StatsUtils::ApplyModifiers(base, modifiers).regenHpPerSecond, 20);
}

TEST(Stats, CombatPowerCountsWhatHelps) {
  Stats gunner;
  gunner.attack = 100, gunner.attackPerSecond = 2, gunner.critRate = .2f, gunner.critDamage = .5f;
  gunner.defensePierce = .1f;
  EXPECT_FLOAT_EQ(gunner.GetCombatPower(false), 286);
  Stats duelist;
  duelist.attackTB = 100, duelist.maxHpTB = 600;
  EXPECT_FLOAT_EQ(duelist.GetCombatPower(true), 200);
}

TEST(Stats, DefenceStopsAtFourFifths) {
  EXPECT_FLOAT_EQ(StatsUtils::GetDamageReducedByDefense(1000, 10), .8f);
  EXPECT_FLOAT_EQ(StatsUtils::GetDamageReducedByDefense(-5, 1), 0);
  EXPECT_FLOAT_EQ(StatsUtils::GetDamageReduceByDefenseTB(90, 10), .5f);
}

TEST(UnitGrowth, FollowsItsFormulas) {
  HeroData hero;
  hero.baseStats = {.attack = 10, .attackPerSecond = 1};
  EXPECT_FLOAT_EQ(hero.CalculateBaseStats(Quality::COMMON, 1).attack, 10);
  const Stats second = hero.CalculateBaseStats(Quality::COMMON, 2);
  EXPECT_FLOAT_EQ(second.attack, 11.525f);
  EXPECT_NEAR(second.attackTB, 12.00045, 1e-5);
  EXPECT_NEAR(second.maxHpTB, 56.0005, 1e-4);
  EXPECT_FLOAT_EQ(second.defenseTB, 42.4f);
  hero.tier = Tier::SR;
  EXPECT_FLOAT_EQ(hero.CalculateBaseStats(Quality::COMMON, 1).attack, 12);

  TurretData turret;
  turret.baseStats = hero.baseStats;
  EXPECT_NEAR(turret.CalculateBaseStats(Quality::COMMON, 2).attack, 11.5263, 1e-4);

  EnemyData enemy;
  enemy.baseStats = {.attack = 10, .maxHp = 100, .defense = 5, .attackPerSecond = 1};
  EXPECT_FLOAT_EQ(enemy.CalculateBaseStats(1).maxHp, 100);
  EXPECT_NEAR(enemy.CalculateBaseStats(11).defense, 41.95, 0.01);
  EXPECT_NEAR(enemy.CalculateBaseStats(11).maxHp, 556.67, 0.01);
  EXPECT_FLOAT_EQ(enemy.CalculateBaseStats(521).attack, enemy.CalculateBaseStats(520).attack);

  CastleData castle;
  castle.baseStats = {.maxHp = 1000, .defense = 100};
  castle.baseGrowthDef = 2, castle.baseGrowthHP = 20;
  EXPECT_NEAR(castle.CalculateBaseStats(11).defense, 141.95, 0.01);
  EXPECT_NEAR(castle.CalculateBaseStats(11).maxHp, 1282.77, 0.01);
}

TEST(UnitGrowth, MilestonesCountSeveralTimes) {
  HeroData hero;
  hero.baseStats = {.attack = 10, .attackPerSecond = 1};
  const auto step = [&](int level) {
    return hero.CalculateBaseStats(Quality::COMMON, level).attack -
           hero.CalculateBaseStats(Quality::COMMON, level - 1).attack;
  };
  EXPECT_NEAR(step(21) / step(20), 3, 0.3);
  EXPECT_NEAR(step(181) / step(180), 8, 0.3);
  EXPECT_NEAR(step(201) / step(200), 1, 0.1);
}

TEST(Castle, OpensItsPartsByLevel) {
  CastleData castle;
  castle.levelUnlockSlot = {1, 5, 10, 20};
  const std::pair<int, int> slots[] = {{0, 1}, {4, 1}, {5, 2}, {25, 4}};
  for (const auto& [level, open] : slots) EXPECT_EQ(castle.GetHeroSlotAvailable(level), open) << level;
  const std::pair<int, int> stages[] = {{20, 101}, {21, 110}, {111, 320}, {112, 340}, {161, 540}};
  for (const auto& [level, stage] : stages) EXPECT_EQ(castle.GetStageUnlockLevel(level), stage) << level;
  EXPECT_EQ(castle.GetTeamLevelRequire(80), 0);
  EXPECT_EQ(castle.GetTeamLevelRequire(81), 60);
  EXPECT_EQ(castle.GetTeamLevelRequire(182), 160);
}

// ---- the game's own units
TEST(UnitTables, EveryUnitHasItsRowAndItsLook) {
  for (const auto& [id, name] : NamesOf(HeroID()).All())
    if (id)
      EXPECT_TRUE(Units().GetHeroData(HeroID(id)) && HasContent("puppets/" + Units().GetHeroData(HeroID(id))->Avatar()))
          << name;
  for (const auto& [id, name] : NamesOf(TurretID()).All())
    if (id) EXPECT_TRUE(Units().GetTurretData(TurretID(id))) << name;
  for (const auto& [id, name] : NamesOf(EnemyID()).All())
    if (id) EXPECT_TRUE(Units().GetEnemyData(EnemyID(id))) << name;
  for (const auto& [id, name] : NamesOf(Quality()).All()) EXPECT_TRUE(Units().qualityData.GetData(Quality(id))) << name;
}

// What fights at all fights better with each level.
void ExpectRising(const std::string& who, float last, float now) { EXPECT_GT(now, last) << who; }

TEST(UnitTables, EveryUnitGrowsWithItsLevels) {
  for (const HeroData& hero : Units().heroes)
    for (const bool isTurnBased : {false, true}) {
      float last = 0;
      for (const UnitQualityData& grade : Units().qualityData) {
        const Stats stats = StatsUtils::CalculateHeroStats(hero.id, grade.quality, grade.maxLevelUpgrade, {});
        ExpectRising(hero.heroName, last, stats.GetCombatPower(isTurnBased));
        last = stats.GetCombatPower(isTurnBased);
      }
    }
  for (const EnemyData& enemy : Units().enemies) {
    float last = 0;
    for (const int level : {1, 2, 10, 50, 100, 200, 400, 600}) {
      const Stats stats = StatsUtils::CalculateEnemyStats(enemy.id, level, {});
      ExpectRising(NameOf(enemy.id), last, stats.maxHp);
      EXPECT_GT(stats.attack, 1) << NameOf(enemy.id);
      last = stats.maxHp;
    }
  }
}

// Within a tier no hero is dead weight and none makes the others pointless.
TEST(UnitTables, HeroesOfOneTierAreWorthTheSame) {
  for (const Tier tier : {Tier::R, Tier::SR})
    for (const bool isTurnBased : {false, true}) {
      std::vector<float> powers;
      for (const HeroData& hero : Units().heroes)
        if (hero.tier == tier)
          powers.push_back(hero.CalculateBaseStats(Quality::LEGENDARY, 150).GetCombatPower(isTurnBased));
      const auto [weakest, strongest] = std::minmax_element(powers.begin(), powers.end());
      EXPECT_LT(*strongest, *weakest * 1.35f) << NameOf(tier) << isTurnBased;
    }
}

TEST(GuildBoss, HasHisOwnStatsAndWhatRageAdds) {
  GuildBossData boss;
  boss.hp = 5000, boss.attack = 200, boss.defense = 30, boss.speed = 90;
  const Stats stats = StatsUtils::CalculateGuildBossStats(boss, {{ATTACK_PERCENT_TB, .5f}});
  EXPECT_EQ(std::tuple(stats.maxHpTB, stats.attackTB, stats.defenseTB, stats.speedTB), std::tuple(5000, 300, 30, 90));
}

TEST(GuildBoss, HasAnUltimateForTheFactionOfEachDay) {
  std::string effects;
  for (const FactionData& faction : *GameData::staticData.factions) {
    const UltimateTB& ultimate = GameData::staticData.guildBoss->GetUltimate(faction.type);
    effects += faction.factionName + ":";
    for (const auto& effect : ultimate.damageOverTime) effects += NameOf(effect.type) + " ";
    for (const auto& effect : ultimate.crowdControl) effects += NameOf(effect.type) + " ";
  }
  EXPECT_EQ(effects, "Fire:BURN Nature:POISON Thunder:PARALYZE Water:FREEZE Light:STUN Dark:SILENT ");
}

TEST(Factions, EachBeatsOneAndYieldsToOne) {
  using enum FactionType;
  const StaticFactionData& factions = *GameData::staticData.factions;
  EXPECT_TRUE(factions.GetData(NATURE)->IsWeakerThan(FIRE));
  EXPECT_FALSE(factions.GetData(NATURE)->IsWeakerThan(WATER));
  EXPECT_FALSE(factions.GetData(NATURE)->IsWeakerThan(FactionType::NONE));
  EXPECT_TRUE(factions.GetData(LIGHT)->IsWeakerThan(DARK) && factions.GetData(DARK)->IsWeakerThan(LIGHT));
  EXPECT_EQ(factions.GetData(WATER)->GetFactionWeakerThanMe().type, FIRE);
  EXPECT_EQ(factions.GetData(WATER)->GetFactionStrongerThanMe().type, THUNDER);
  for (const FactionData& faction : factions)
    EXPECT_EQ(faction.GetFactionWeakerThanMe().GetFactionStrongerThanMe().type, faction.type);
}

TEST(LevelUpCosts, GoOnLikeTheLastOfTheirList) {
  const LevelCosts costs{50, 110, 170};
  const std::pair<int, int> expected[] = {{-1, 0}, {0, 0}, {1, 50}, {3, 170}, {4, 170}, {320, 170}};
  for (const auto& [level, cost] : expected) EXPECT_EQ(CostAtLevel(costs, level), cost) << level;
  EXPECT_EQ(CostUpToLevel(costs, 1), 0);
  EXPECT_EQ(CostUpToLevel(costs, 4), 50 + 110 + 170);
  EXPECT_EQ(CostUpToLevel(costs, 5), 0) << "levels that the list doesn't have";
  EXPECT_EQ(TeamLevelUpCost::GetTeamLevelRequire(220), 0);
  EXPECT_EQ(TeamLevelUpCost::GetTeamLevelRequire(221), 200);
  EXPECT_EQ(TeamLevelUpCost::GetTeamLevelRequire(301), 280);
}
}  // namespace
