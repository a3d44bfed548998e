#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/damage_over_time.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_unit_fixture.h"

namespace {
using enum CrowdControlType;
using enum StatsModifierType;

class UnitEffects : public BattleUnitTest {
protected:
  TestUnit& hero = AddUnit("hero");
  TestUnit& ally = AddUnit("ally");
  TestUnit& victim = AddUnit("victim");

  void Control(CrowdControlType type, float duration, float value = 0) {
    victim.ccController->TakeCC({{.attacker = hero, .type = type, .duration = duration, .value = value}});
  }
  void Burn(TestUnit& attacker, float duration, float damage, int maxStacks = 1) {
    victim.dotController->TakeDots(
        {{.attacker = attacker, .duration = duration, .damage = damage, .maxStacks = maxStacks}});
  }
  StatsAdjustmentData Change(TestUnit& attacker, StatsModifierType type, float value, float duration = 2,
                             int maxStacks = 1) {
    return {.attacker = attacker, .modifier = {type, value}, .duration = duration, .maxStacks = maxStacks};
  }
  std::string HitsAfter(double seconds) {
    Play(seconds);
    return std::exchange(victim.log, "");
  }
};

TEST_F(UnitEffects, AKindOfCrowdControlLastsAsLongAsItsLongestEffect) {
  Control(STUN, 1);
  Control(STUN, .3f);
  Control(KNOCKBACK, .1f, .5f);
  EXPECT_EQ(HitsAfter(0), "stun push 0.5 ") << "one reaction for two stuns";
  EXPECT_TRUE(victim.IsStopUpdateBehaviour());
  Play(.95);
  EXPECT_TRUE(victim.ccController->IsStun());
  Play(.15);
  EXPECT_FALSE(victim.IsStopUpdateBehaviour());
}

TEST_F(UnitEffects, WhatLandsWhileAKindEndsAddsNothing) {
  Control(KNOCKBACK, .1f, .5f);  // its only count was the first
  Play(.05);
  Control(KNOCKBACK, .1f, .5f);
  Play(.1);
  EXPECT_FALSE(victim.ccController->Has(KNOCKBACK)) << "else a hail of shots would never push again";
  EXPECT_EQ(HitsAfter(0), "push 0.5 ");
}

TEST_F(UnitEffects, ImmuneUnitsAreSlowedButNotStopped) {
  victim.base.immuneEffects = .5f;
  victim.ReloadStats();
  Control(FREEZE, 1);
  victim.debuffController->TakeDebuffs({Change(hero, MOVE_SPEED, .3f)});
  EXPECT_FALSE(victim.ccController->IsFreeze());
  EXPECT_TRUE(victim.debuffController->IsSlowMovement());
}

TEST_F(UnitEffects, WhatCannotLandAsksNoChance) {
  const std::uint64_t before = chance.State();
  victim.ccController->TakeCC({{.attacker = hero, .duration = 1, .chance = 0}});
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 0)});
  EXPECT_EQ(chance.State(), before);
  EXPECT_FALSE(victim.ccController->IsStun());
}

TEST_F(UnitEffects, BurnsOfAllHeroesHurtTogetherOnceASecond) {
  Burn(ally, 3, 100);
  Burn(hero, 1.5f, 60);
  EXPECT_EQ(HitsAfter(.9), "");
  EXPECT_EQ(HitsAfter(.2), "BURN 160 ally ");
  EXPECT_EQ(HitsAfter(3.5), "BURN 160 ally BURN 100 ally BURN 100 ally ") << "3 s burn four times";
  Burn(hero, 0, 7);
  EXPECT_EQ(HitsAfter(3), "BURN 7 hero ");
}

TEST_F(UnitEffects, EqualStacksReplaceTheOldestOne) {
  Burn(hero, 1, 10);
  Burn(hero, 3, 10);  // lasts anew
  Burn(ally, 1, 10);  // others' stacks stay
  Burn(hero, 1, 100, 2);
  Burn(hero, 1, 100, 2);
  Burn(hero, 1, 100, 2);
  EXPECT_EQ(HitsAfter(1.1), "BURN 220 hero ");
  Play(1);
  EXPECT_EQ(HitsAfter(1), "BURN 220 hero BURN 10 hero ");
}

TEST_F(UnitEffects, KindsOfDamageHurtOneAfterTheOther) {
  using enum DamageOverTimeType;
  for (const auto type : {BURN, POISON, BLEED})
    victim.dotController->TakeDots({{.attacker = hero, .type = type, .duration = 2, .damage = 1}});
  EXPECT_EQ(HitsAfter(1.1), "BLEED 1 hero ");
  EXPECT_EQ(HitsAfter(.15), "POISON 1 hero ");
  EXPECT_EQ(HitsAfter(.15), "BURN 1 hero ");
  victim.Die();
  EXPECT_EQ(HitsAfter(3), "die ") << "the dead burn no more";
}

TEST_F(UnitEffects, BuffsAddUpButOnlyTheStrongestAttackersDebuffsCount) {
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 20), Change(ally, ATTACK, 20)});
  EXPECT_EQ(victim.stats.attack, 140);
  victim.debuffController->TakeDebuffs(
      {Change(hero, ATTACK, -30), Change(ally, ATTACK, 45), Change(hero, ATTACK, -20)});
  EXPECT_EQ(victim.stats.attack, 90);
}

TEST_F(UnitEffects, ABuffEndsWithItsIconAndStats) {
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 20, 2)});
  EXPECT_EQ(HitsAfter(1.9), "BUFF_ATTACK on ");
  EXPECT_EQ(victim.stats.attack, 120);
  EXPECT_EQ(HitsAfter(.2), "BUFF_ATTACK off ");
  EXPECT_EQ(victim.stats.attack, 100);
}

TEST_F(UnitEffects, ABuffGivenAgainJustBeforeItsEndLastsAnew) {
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 20, 2)});
  Play(1.8);
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 20, 2)});
  Play(1.5);
  EXPECT_EQ(victim.stats.attack, 120);
  Play(1);
  EXPECT_EQ(victim.stats.attack, 100);
  EXPECT_EQ(HitsAfter(0), "BUFF_ATTACK on BUFF_ATTACK off ");
}

TEST_F(UnitEffects, AChosenDebuffIsLiftedAtOnce) {
  victim.debuffController->TakeDebuffs({Change(hero, ATTACK, 30), Change(hero, ATTACK, 10)});
  EXPECT_EQ(victim.stats.attack, 60);
  victim.debuffController->RemoveChosenDebuff(Change(hero, ATTACK, 30));
  EXPECT_EQ(victim.stats.attack, 90);
}

TEST_F(UnitEffects, AUnitThatComesBackIsFreeOfThem) {
  Control(STUN, 5);
  Burn(hero, 5, 10);
  victim.buffController->TakeBuffs({Change(hero, ATTACK, 20)});
  BaseEffect& stars = Object::Create("stars").Add<BaseEffect>();
  victim.ccController->remainingEffectInstances[STUN] = stars;
  victim.Deactive();
  victim.Active({});
  victim.log = "";
  EXPECT_FALSE(stars.object.Shown());
  EXPECT_FALSE(victim.IsStopUpdateBehaviour());
  EXPECT_EQ(victim.stats.attack, 100);
  EXPECT_EQ(HitsAfter(3), "");
}
}  // namespace
