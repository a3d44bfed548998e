// The rules that hold for every unit of a turn-based battle: what a hit costs, energy, what lasts, and whose turn it
// is.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/records/user_challenge_data.h"
#include "duel_fixture.h"

namespace {
// Two who have no passives, no faction and no stats but an attack of 1,000 and HP enough.
class DuelRules : public DuelTest {
protected:
  DuelRules() { Strip(); }

  static TeamDataTB Novices(const std::vector<HeroID>& heroes) {
    TeamDataTB team = Team(heroes);
    for (SlotDataTB& slot : team.slots) {
      slot.heroData.quality = Quality::COMMON;
      slot.heroData.level = 50;
    }
    return team;
  }

  void Strip() {
    for (BaseUnitTB* unit : {&attacker, &victim}) {
      unit->stats = {};
      unit->stats.attackTB = 1000;
      unit->hp = unit->stats.maxHpTB = 1e6;
      unit->factionType = FactionType::NONE;
      unit->attributeType = AttributeType::AGILITY;
    }
  }
  float Strike(AttackDataTB attack = {}) {
    attack.attacker = attacker;
    return victim.TakeAttack(attack);
  }

  BaseModeTB& mode = Begin(Novices({HeroID::MAREK}), Novices({HeroID::ALLERIA}));
  BaseUnitTB &attacker = *mode.unitTeamA.front(), &victim = *mode.unitTeamB.front();
};

class DuelTurns : public DuelTest {};
}  // namespace

TEST_F(DuelRules, AHitIsItsBaseTimesEveryFactorThatItsKindKnows) {
  using enum AttackTypeTB;
  using enum DamageTypeTB;
  struct Case {
    const char* name;
    float damage;
    std::vector<std::pair<float Stats::*, float>> his, own;
    AttackDataTB attack;
  };
  const AttackDataTB ultimate{.attackType = ACTIVE_SKILL}, passive{.attackType = PASSIVE_SKILL};
  const AttackDataTB critical{.critType = AttackCritType::AlwaysCrit};
  const Case cases[] = {
      {"plain", 1000},
      {"accuracy has a limit", 1450, {{&Stats::accuracyTB, 2}}},
      {"passives need no aim", 1000, {{&Stats::accuracyTB, 2}, {&Stats::critRateTB, 1}}, {}, passive},
      {"critical", 2500, {{&Stats::critRateTB, 1}, {&Stats::critDamageTB, .5f}}},
      {"resisted", 1000, {{&Stats::critRateTB, 1}}, {{&Stats::critResistanceTB, 1}}},
      {"counters are never critical", 1000, {{&Stats::critRateTB, 1}}, {}, {.attackType = COUNTER_ATTACK}},
      {"softened", 1500, {}, {{&Stats::reduceCritDamageTakenTB, .25f}}, critical},
      {"blocked", 560, {}, {{&Stats::blockTB, 1}}},
      {"blocked and critical", 1400, {}, {{&Stats::blockTB, .01f}}, critical},
      {"defence", 500, {}, {{&Stats::defenseTB, 250}}},  // of 8 x 50 + 100
      {"defence has a limit", 200, {}, {{&Stats::defenseTB, 9999}}},
      {"pierced", 750, {{&Stats::defensePierceTB, .5f}}, {{&Stats::defenseTB, 250}}},
      {"half ignored", 750, {{&Stats::skillIgnoreDefTB, .5f}}, {{&Stats::defenseTB, 250}}, ultimate},
      {"ignored", 1000, {}, {{&Stats::defenseTB, 250}}, {.ignoreDef = true}},
      {"skill damage", 1200, {{&Stats::skillDamageTB, .2f}}, {}, ultimate},
      {"is not for attacks", 1000, {{&Stats::skillDamageTB, .2f}}},
      {"by type", 1300, {{&Stats::extraDamageToAgilityTB, .3f}, {&Stats::extraDamageToStrengthTB, 1}}},
      {"reduction has a limit", 150, {}, {{&Stats::reduceDamageTakenTB, 1}}},
      {"amplified twice", 1800, {{&Stats::amplifyDamageDealtTB, .2f}}, {{&Stats::amplifyDamageTakenTB, .5f}}},
      {"by his HP, up to the attack", 2000, {{&Stats::maxHpDamageTB, .5f}}},
      {"pure and extra", 880, {{&Stats::pureDamageTB, .5f}}, {{&Stats::defenseTB, 250}}, {.extraDamage = 30}},
      {"a burn", 600, {}, {{&Stats::reduceDamageOverTimeTB, .4f}, {&Stats::blockTB, 1}}, {.damageType = BURN}},
      {"a share of HP", 1000, {}, {{&Stats::defenseTB, 250}, {&Stats::blockTB, 1}}, {.damageType = HP_PERCENT}},
      {"less than nothing", 1, {}, {}, {.initialDamage = -5000}}};
  for (const Case& one : cases) {
    Strip();
    for (const auto& [stat, value] : one.his) attacker.stats.*stat = value;
    for (const auto& [stat, value] : one.own) victim.stats.*stat = value;
    EXPECT_NEAR(Strike(one.attack), one.damage, .1f) << one.name;
  }
}

TEST_F(DuelRules, TheInitialDamageOfAnEffectCountsFromTheNextHitOn) {
  const AttackDataTB burning{.damageOverTime = {{.attacker = attacker, .initialDamage = 100}}};
  const AttackDataTB silencing{.crowdControl = {{.type = CrowdControlType::SILENT, .initialDamage = 10}}};
  EXPECT_EQ(Strike(burning), 1000);
  EXPECT_EQ(Strike(silencing), 1100);
  EXPECT_EQ(Strike(silencing), 1110);
  EXPECT_EQ(Strike({.damageOverTime = {{.attacker = attacker, .chance = 0}}}), 1120);
  victim.energy = 0;  // a full one would reload his stats
  EXPECT_EQ(Strike(), 1020);
}

TEST_F(DuelRules, AHitGivesEnergyAndWhoIsFullSkillDamage) {
  for (const auto& [gain, plain] : {std::pair{2.5f, 12}, {3.5f, 14}}) {
    victim.stats.energyGainWhenHit = gain;
    victim.energy = 0;
    Strike();
    EXPECT_EQ(victim.energy, plain);
    Strike({.critType = AttackCritType::AlwaysCrit});
    Strike({.attackType = AttackTypeTB::PASSIVE_SKILL});
    Strike({.damageType = DamageTypeTB::BLEED});
    EXPECT_EQ(victim.energy, 3 * plain);
  }
  victim.energy = 100;
  Strike({.attackType = AttackTypeTB::ACTIVE_SKILL});
  Strike({.critType = AttackCritType::AlwaysCrit});
  EXPECT_FLOAT_EQ(victim.stats.skillDamageTB, .2f);
}

TEST_F(DuelRules, TheStacksOfOneAttackerTickAsOneHitOfTheKindThatCameFirst) {
  const DamageOverTimeDataTB burn{.attacker = attacker, .damageMultiply = .2f, .maxStacks = 3};
  victim.TakeDOTs(
      {{.attacker = attacker, .type = DamageOverTimeType::POISON, .damageMultiply = .1f}, burn, burn, burn, burn});
  const std::vector<AttackDataTB> hits = victim.damageOverTimeController.GetHits();
  ASSERT_EQ(hits.size(), 1u);
  EXPECT_EQ(hits[0].damageType, DamageTypeTB::POISON);
  victim.BeginTurn();
  EXPECT_NEAR(victim.hp, 1e6 - 700, .5f);
  EXPECT_TRUE(victim.damageOverTimeController.Held().empty());
}

TEST_F(DuelRules, StatsOfOneKindShareAnIcon) {
  ExpectError("No define type=MAX_HP_PERCENT_TB");
  victim.TakeBuffs({{.modifier = {StatsModifierType::ATTACK_TB, 5}},
                    {.modifier = {StatsModifierType::ATTACK_PERCENT_TB, .1f}},
                    {.modifier = {StatsModifierType::MAX_HP_PERCENT_TB, .1f}}});
  victim.TakeDebuffs({{.modifier = {StatsModifierType::ATTACK_TB, -5}}});
  EXPECT_EQ(victim.GetStatusIcons(),
            (std::vector<IconStatusTB>{{IconStatusTypeTB::DEBUFF_ATTACK}, {IconStatusTypeTB::BUFF_ATTACK}}));
}

TEST_F(DuelRules, WhoIsHitGivesWayAsFarAsItCostsHim) {
  for (BaseUnitTB* unit : {&attacker, &victim}) unit->TakeCCs({{.duration = 99}});
  BaseUnitTB& second = attacker;  // the other one has begun his turn
  const Clips& clips = second.object.Part("puppet").Get<Clips>();
  second.TakeAttack({.attacker = victim});
  EXPECT_EQ(clips.Current(), "hit");
  Play(.5);
  EXPECT_EQ(clips.Current(), "idle");
  second.hp = second.stats.maxHpTB = 5000;
  second.TakeAttack({.attacker = victim});
  EXPECT_EQ(clips.Current(), "hit_hard");
}

TEST_F(DuelRules, IceShowsOnlyTheFirstHit) {
  const Puppet& figure = victim.object.Part("puppet").Get<Puppet>();
  const auto flashes = [&] {
    const float before = figure.flash.strength;
    Strike();
    Frames(4);
    return figure.flash.strength != before;
  };
  victim.TakeCCs({{.type = CrowdControlType::FREEZE}});
  Play(.1);
  EXPECT_TRUE(flashes());
  Play(.2);
  EXPECT_FALSE(flashes());
  victim.CleanDebuffs();
  Play(.1);
  EXPECT_TRUE(flashes());
}

TEST_F(DuelTurns, GrowDeadlierFromTheEleventhRoundAndAreLostAfterTheThirtieth) {
  BaseModeTB& mode = Begin({HeroID::MAREK}, {HeroID::ALLERIA});
  for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes()) unit->TakeCCs({{.duration = 99}});
  for (const auto& [round, healing] : {std::pair{9, 0.f}, {10, -.25f}, {11, -.5f}}) {
    while (mode.roundIndex < round) Frames(1);
    EXPECT_FLOAT_EQ(mode.unitTeamA[0]->stats.healReceivedTB, healing) << round;
  }
  Fight(mode);
  EXPECT_EQ(mode.roundIndex, 29);
  EXPECT_EQ(user.challenges.towerFloorPassed, 0);
}

TEST_F(DuelTurns, EndForTheActorWhenThoseBeforeHimHaveHeardOfIt) {
  BaseModeTB& mode = Begin({HeroID::MIST}, {HeroID::ALLERIA});
  for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes()) unit->TakeCCs({{.duration = 99}});
  mode.unitTeamB[0]->TakeEffectOverTime({{.type = EffectOverTimeType::HEAL_OVER_TIME, .value = 1}});
  const auto blades = [&] {
    return mode.unitTeamA[0]->effectOverTimeController.GetStacks(EffectOverTimeType::MIST_BLADE);
  };
  int bladesAtHeal = -1;
  Listen(EventID::HeroReceiveHeal, mode, [&] { bladesAtHeal = blades(); });
  while (bladesAtHeal < 0 && !mode.isEndGame) Frames(1);
  EXPECT_GT(bladesAtHeal, 0);
  EXPECT_EQ(bladesAtHeal, blades());
}

// His lightning comes when a turn has ended.
TEST_F(DuelTurns, EndWithWhoeverRaizinHasStruckDownOnHisFeetAgain) {
  BaseModeTB& mode = Begin({HeroID::MERCURY}, {HeroID::RAIZIN});
  BaseUnitTB &mercury = *mode.unitTeamA[0], &raizin = *mode.unitTeamB[0];
  for (BaseUnitTB* unit : {&mercury, &raizin}) unit->TakeCCs({{.duration = 99}});
  mercury.hp = 1;
  for (int charge = 0; charge < 5; ++charge) raizin.TakeAttack({.attacker = mercury, .damageMultiply = 0});
  while (mercury.hp <= 1 && !mode.isEndGame) Frames(1);
  EXPECT_FALSE(mode.isEndGame);
}
