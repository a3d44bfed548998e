// What the castle does by itself, once its level has opened it: content/tables/castle.json. These skills have no levels
// of their own.
#pragma once
#include "data/skills/skill_data.h"

// Once in a battle, when few HP are left, nothing can hurt the castle for a while.
struct PS_Castle_Immortal : BaseSkillData {
  float percentHpRegenPerSecond = 0;  // of its most HP, meanwhile
  float duration = 0;                 // seconds
  FIELDS_OF(BaseSkillData, percentHpRegenPerSecond, duration)
};

struct PS_Castle_ReduceDamage : BaseSkillData {
  float percentReduce = 0;
  FIELDS_OF(BaseSkillData, percentReduce)
};

// Takes hits before the HP do, and is whole again after a time without any.
struct PS_Castle_Shield : BaseSkillData {
  float interval = 0;     // seconds
  float shieldValue = 0;  // of the most HP
  FIELDS_OF(BaseSkillData, interval, shieldValue)
};

// All enemies lose HP again and again.
struct PS_Castle_LoseEnemyHP : BaseSkillData {
  int interval = 3;         // seconds
  float percentLostHp = 0;  // of each one's most HP
  FIELDS_OF(BaseSkillData, interval, percentLostHp)
};
