// What the next level of a hero, a turret or the castle costs.
#pragma once
#include <vector>

#include "engine/base/type_rules.h"

// From level 1 on; each level beyond the last costs as much as the last. Nothing at level 0.
using LevelCosts = std::vector<int>;
int CostAtLevel(const LevelCosts& costs, int level);
int CostUpToLevel(const LevelCosts& costs, int level);  // from level 1 to this one; 0 beyond the last

struct TeamLevelUpCost {
  int GetGoldToNextLevel(int level) const { return CostAtLevel(gold, level); }
  int GetTokenToNextLevel(int level) const { return CostAtLevel(tokens, level); }
  // The level of the best turret and the four best heroes that allows any of them to go beyond this one.
  static int GetTeamLevelRequire(int level);

  LevelCosts gold, tokens;
  FIELDS(gold, tokens)
};
struct StaticHeroLevelUpCostData : TeamLevelUpCost {
  static constexpr const char* kFile = "tables/level_up_costs/heroes";
  FIELDS_OF(TeamLevelUpCost)
};
struct StaticTurretLevelUpCostData : TeamLevelUpCost {
  static constexpr const char* kFile = "tables/level_up_costs/turrets";
  FIELDS_OF(TeamLevelUpCost)
};

struct StaticCastleLevelUpCostData {
  static constexpr const char* kFile = "tables/level_up_costs/castle";
  int GetGoldToNextLevel(int level) const { return CostAtLevel(gold, level); }
  int GetGemToNextLevel(int level) const { return CostAtLevel(gems, level); }
  // MP and their regeneration are paid like a castle that has come as far on its own way to the top.
  int GetGoldToNextMpLevel(int level, int maxLevel) const;

  LevelCosts gold, gems;
  FIELDS(gold, gems)
};
