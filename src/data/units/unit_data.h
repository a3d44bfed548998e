// What the tables of heroes, turrets, enemies and the castle have in common.
#pragma once
#include "data/skills/skill_data.h"

struct BaseUnitData {
  BaseStats baseStats;
  std::vector<SkillLevels> skills;  // for real-time battles: the active one, then the passive ones
};
