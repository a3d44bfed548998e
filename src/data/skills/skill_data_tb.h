// Skills of turn-based battles, as a hero's table lists them in "turnBasedSkills": the ultimate, then up to three
// passive ones, which open as he evolves. They have one level, and all durations are turns of whoever carries the
// effect.
//   { "class": "UltimateTB", "skillName": "Rain of arrows", "targets": "BACK", "count": 3, "damageMultiply": 1.4,
//     "damageOverTime": [{ "type": "BLEED", "value": 0.3, "duration": 2 }], "text": "..." }
// Passive skills that only raise stats are a StatPassive.
#pragma once
#include "data/skills/skill_data.h"

// Which of the living enemies, and then as many as the skill's count says. Equals stay in the order of their places.
ENUM(PickTB, RANDOM, ALL,
     FRONT,  // random ones in front, anybody when nobody is there
     BACK,   // ... or behind
     WEAKEST, STRONGEST, FASTEST)

struct BaseSkillDataTB : BaseSkillData {
  // Shields and healing, as a share of the hero's attack.
  std::vector<SkillEffect<EffectOverTimeType>> effectsOverTime;
  FIELDS_OF(BaseSkillData, effectsOverTime)
};

// Hits some enemies and leaves on them what it lists; its buffs and effects over time are the hero's own.
struct UltimateTB : BaseSkillDataTB {
  PickTB targets = PickTB::RANDOM;
  int count = 1;
  float damageMultiply = 2.5f;  // of his attack
  int healCount = 0;            // so many of the weakest allies are healed ...
  float healMultiply = 0;       // ... by this share of his attack

  bool IsActiveSkill() const override { return true; }
  FIELDS_OF(BaseSkillDataTB, targets, count, damageMultiply, healCount, healMultiply)
};

// Goes with each normal attack: what it lists for enemies is left on the target, its buffs are the hero's own.
struct AttackPassiveTB : BaseSkillDataTB {
  FIELDS_OF(BaseSkillDataTB)
};

// Once in a battle, when his HP first fall below a share: its buffs are his own or his team's, all that hurts goes to
// all enemies.
struct LowHpPassiveTB : BaseSkillDataTB {
  float hpPercentTrigger = .5f;
  bool isForTeam = false;
  FIELDS_OF(BaseSkillDataTB, hpPercentTrigger, isForTeam)
};
