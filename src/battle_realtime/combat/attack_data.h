// A hit on its way, what it may leave on its victim, and what came of it.
//   enemy.TakeAttack({.attacker = *this, .type = DamageType::ACTIVE_SKILL, .damageMultiply = 3,
//                     .listCrowdControlData = {{.attacker = *this, .type = CrowdControlType::STUN, .duration = 2}}});
// These are plain values: one record may hit many victims, and whoever gets one may keep or change a copy.
#pragma once
#include <vector>

#include "core/effects/effect_controller.h"
#include "core/ids/damage.h"
#include "data/stats.h"

class BaseUnit;

// ---- what an attack may leave on its victim: durations are seconds of game time, `initialDamage` adds to the hit
struct CrowdControlData {
  Ref<BaseUnit> attacker;
  CrowdControlType type = CrowdControlType::STUN;
  float duration = 0;
  float chance = 1;
  float initialDamage = 0;
  float value = 0;  // how far a KNOCKBACK pushes, in world units

  CrowdControlType Kind() const { return type; }
};

struct DamageOverTimeData {
  Ref<BaseUnit> attacker;
  DamageOverTimeType type = DamageOverTimeType::BURN;
  float duration = 0;
  float damage = 0;  // each second, before the victim's defence
  float chance = 1;
  float initialDamage = 0;
  int maxStacks = 1;  // of the same attacker and damage

  DamageOverTimeType Kind() const { return type; }
};

// Raises a stat as a buff, lowers it as a debuff.
struct StatsAdjustmentData {
  Ref<BaseUnit> attacker;  // who gives it: for a buff of its own, the unit itself
  StatsModifier modifier;
  float duration = 0;
  float chance = 1;
  float initialDamage = 0;
  int maxStacks = 1;  // of the same attacker and value

  StatsModifierType Kind() const { return modifier.type; }
};

// An attack as its attacker sends it. His stats are read when it hits.
struct AttackData {
  Ref<BaseUnit> attacker;
  DamageType type = DamageType::UNKNOWN;  // passives and texts go by it
  float initialDamage = 0;                // on top of the attacker's attack x damageMultiply
  float damageMultiply = 0;
  AttackCritType critType = AttackCritType::None;
  bool isPureDamage = false;  // ignores defence
  std::vector<DamageOverTimeData> listDamageOverTimeData;
  std::vector<StatsAdjustmentData> listStatsAdjustmentData;  // debuffs
  std::vector<CrowdControlData> listCrowdControlData;
};

// What the victim made of it: posted with EnemyTakeDamage and EnemyDieByAttacker.
struct ProcessedAttackData : HitResult {
  Ref<BaseUnit> attacker, victim;
};
