// What the next level of a hero, a turret or the castle costs.
#pragma once
#include "engine/base/type_rules.h"

// factor x level^power, in round numbers, and at least `least`.
struct CostCurve {
  int AtLevel(int level) const;  // to the next one; nothing at level 0
  int SumUpTo(int level) const;  // from level 1 to this one

  float factor = 0, power = 1;
  int least = 0;
  FIELDS(factor, power, least)
};

struct TeamLevelUpCost {
  int GetGoldToNextLevel(int level) const { return gold.AtLevel(level); }
  int GetTokenToNextLevel(int level) const { return tokens.AtLevel(level); }
  // The level of the best turret and the four best heroes that allows any of them to go beyond this one.
  static int GetTeamLevelRequire(int level);

  CostCurve gold, tokens;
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
  int GetGoldToNextLevel(int level) const { return gold.AtLevel(level); }
  int GetGemToNextLevel(int level) const { return gems.AtLevel(level); }
  // MP and their regeneration are paid like a castle that has come as far on its own way to the top.
  int GetGoldToNextMpLevel(int level, int maxLevel) const;

  CostCurve gold, gems;
  FIELDS(gold, gems)
};
