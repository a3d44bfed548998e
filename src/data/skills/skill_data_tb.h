// Skills of turn-based battles, as a hero's table lists them in "turnBasedSkills": the ultimate, then up to three
// passive ones, which open as he evolves. They have one level, and all durations are turns of whoever carries the
// effect. A skill that does something is a class beside its hero's kit, which names its numbers:
//   { "class": "SK_AlleriaActiveTB", "skillName": "Power arrows", "targets": 2, "damageMultiply": 1.9, ...
//     "text": "{targets} enemies take {damageMultiply%} of her attack ..." }
#pragma once
#include "data/skills/skill_data.h"

struct UltimateTB : BaseSkillData {
  int targets = 1;
  float damageMultiply = 1;  // of his attack

  bool IsActiveSkill() const override { return true; }
  FIELDS_OF(BaseSkillData, targets, damageMultiply)
};

// Only raises stats, by its `modifiers`; no kit needs to know of it.
struct StatPassiveTB : BaseSkillData {
  std::string GetDescription() const override;
};
