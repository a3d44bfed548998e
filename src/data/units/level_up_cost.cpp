/*
 * Looks up level prices in lists whose index 0 holds the price of leaving level 1.
 */
#include "data/units/level_up_cost.h"

#include "core/static_value.h"
#include "data/units/level_steps.h"

int CostAtLevel(const LevelCosts& costs, int level) {
  if (level <= 0 || costs.empty()) return 0;
  return costs[std::min(std::size_t(level), costs.size()) - 1];
}

int CostUpToLevel(const LevelCosts& costs, int level) {
  // With three prices, level 4 sums all three, while level 5 already gives 0.
  if (level - 1 > int(costs.size())) return 0;
  int sum = 0;
  for (int passed = 1; passed < level; ++passed) sum += CostAtLevel(costs, passed);
  return sum;
}

int TeamLevelUpCost::GetTeamLevelRequire(int level) {
  return ValueUpTo(level, {{220, 0}, {240, 200}, {260, 220}, {280, 240}, {300, 260}}, 280);
}

// Multiplies first, because level / maxLevel alone would be cut to 0 below the top.
int StaticCastleLevelUpCostData::GetGoldToNextMpLevel(int level, int maxLevel) const {
  return GetGoldToNextLevel(level * StaticValue::MAX_LEVEL_UPGRADE_CASTLE / maxLevel);
}
