// A hit of a turn-based battle on its way, what it may leave on its victim, and what came of it.
//   enemy.TakeAttack({.attacker = *this, .attackType = AttackTypeTB::ACTIVE_SKILL, .damageMultiply = 2.5f,
//                     .crowdControl = {{.attacker = *this, .type = CrowdControlType::STUN, .duration = 1}}});
// Durations are turns of the unit that carries the effect. All are plain values: one record may hit many victims.
#pragma once
#include <vector>

#include "core/effects/effect_controller.h"
#include "core/ids/damage.h"
#include "data/stats.h"

class BaseUnitTB;

// Petrified, stunned, frozen and paralysed units miss their turn; silent ones can't cast, disarmed ones can't attack.
struct CrowdControlDataTB {
  Ref<BaseUnitTB> attacker;
  CrowdControlType type = CrowdControlType::STUN;
  int duration = 1;
  float chance = 1;
  float initialDamage = 0;  // on top of every later hit on its victim

  CrowdControlType Kind() const { return type; }
};

struct DamageOverTimeDataTB {
  Ref<BaseUnitTB> attacker;
  AttackTypeTB attackType = AttackTypeTB::ACTIVE_SKILL;  // of its ticks
  DamageOverTimeType type = DamageOverTimeType::BURN;
  int duration = 1;
  float damageMultiply = 0;  // of the attacker's attack, each turn
  float chance = 1;
  int maxStacks = 1;        // of the same attacker, attack and damage
  float initialDamage = 0;  // on top of the hits on its victim, until the next stacks come

  DamageOverTimeType Kind() const { return type; }
};

// Raises a stat as a buff, lowers it as a debuff.
struct StatsAdjustmentDataTB {
  Ref<BaseUnitTB> attacker;  // who gives it; none for a relic
  StatsModifier modifier;
  int duration = 1;
  float chance = 1;
  int maxStacks = 1;        // of the same attacker and value
  float initialDamage = 0;  // of a debuff: on top of the hits on its victim, until the next debuffs come

  StatsModifierType Kind() const { return modifier.type; }
};

struct EffectOverTimeDataTB {
  Ref<BaseUnitTB> attacker;
  EffectOverTimeType type = EffectOverTimeType::NONE;
  int duration = 1;
  float value = 0;  // a shield's points, the HP healed each turn, or what a hero's mark counts
  float chance = 1;
  int maxStacks = 1;      // of the same attacker and value
  bool isUnique = false;  // takes the place of all others of its type

  EffectOverTimeType Kind() const { return type; }
};

// An attack as its attacker sends it. His stats are read when it hits.
struct AttackDataTB {
  Ref<BaseUnitTB> attacker;
  AttackTypeTB attackType = AttackTypeTB::NORMAL_ATTACK;
  DamageTypeTB damageType = DamageTypeTB::ATTACK_BASED;
  float initialDamage = 0;   // on top of the attacker's attack x damageMultiply
  float damageMultiply = 1;  // 0 for what is not based on his attack
  float extraDamage = 0;     // which nothing lowers
  AttackCritType critType = AttackCritType::Critable;
  bool ignoreDef = false;
  std::vector<DamageOverTimeDataTB> damageOverTime;
  std::vector<StatsAdjustmentDataTB> debuffs;
  std::vector<CrowdControlDataTB> crowdControl;
};

// What the victim made of it.
struct ProcessedAttackDataTB : HitResultTB {
  Ref<BaseUnitTB> attacker, victim;  // a relic's hit has no attacker

  bool IsBySkillOrAttack() const { return attackType <= AttackTypeTB::ACTIVE_SKILL; }  // no passive, counter or relic
};

struct HardCCTakenData {  // posted with HeroTakeHardCC
  Ref<BaseUnitTB> victim;
  CrowdControlDataTB data;
};

inline bool IsDamageOverTime(DamageTypeTB type) {
  return type == DamageTypeTB::BURN || type == DamageTypeTB::POISON || type == DamageTypeTB::BLEED;
}
