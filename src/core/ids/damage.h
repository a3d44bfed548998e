// Kinds of damage and of lasting effects, in real-time and in turn-based (TB) battles.
#pragma once
#include "engine/base/enums.h"

ENUM(DamageType, UNKNOWN, NORMAL_ATTACK, ACTIVE_SKILL, PASSIVE_SKILL, SPLASH, BURN, POISON, BLEED)

ENUM(AttackTypeTB, NORMAL_ATTACK, ACTIVE_SKILL, PASSIVE_SKILL, COUNTER_ATTACK, RELIC, SIGNATURE_ITEM)

ENUM(DamageTypeTB, ATTACK_BASED, BURN, POISON, BLEED, HP_PERCENT)

ENUM(DamageOverTimeType, BURN, POISON, BLEED)

ENUM(CrowdControlType, KNOCKBACK, STUN, FREEZE, PARALYZE, SILENT, PETRIFY, DISARM, ROOTED)

// Whether an attack may hit critically.
ENUM(AttackCritType, None, Critable, AlwaysCrit)

// What lasts on a unit of a turn-based battle beside stats, burns and stuns: shields, healing, marks of single heroes.
ENUM(EffectOverTimeType, NONE, HEIRANI_SHIELD, ZELOS_SHIELD, SHIELD_WATER_TRITON, NIKITA_SIGNATURE_ITEM_SHIELD,
     RELIC_WELL_PREPARED_SHIELD, HEAL_OVER_TIME = 100, DEADPOOL_NINJA_SOUL = 200, RUBEUS_FRENZY, MIST_BLADE,
     SOPHIA_AMPLIFY_DAMAGE = 300, HEIRANI_PUNISH)

inline bool IsShield(EffectOverTimeType type) {
  return type > EffectOverTimeType::NONE && type < EffectOverTimeType::HEAL_OVER_TIME;
}
