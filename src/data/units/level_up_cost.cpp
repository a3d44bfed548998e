#include "data/units/level_up_cost.h"

#include "core/static_value.h"
#include "data/units/level_steps.h"

int CostCurve::AtLevel(int level) const {
  if (level <= 0) return 0;
  const double exact = factor * std::pow(double(level), power);
  const double unit = std::pow(10, std::max(std::floor(std::log10(exact)) - 1, 0.0));  // two digits remain
  return std::max(int(std::nearbyint(exact / unit) * unit), least);
}

int CostCurve::SumUpTo(int level) const {
  int sum = 0;
  for (int passed = 1; passed < level; ++passed) sum += AtLevel(passed);
  return sum;
}

int TeamLevelUpCost::GetTeamLevelRequire(int level) {
  return ValueUpTo(level, {{220, 0}, {240, 200}, {260, 220}, {280, 240}, {300, 260}}, 280);
}

int StaticCastleLevelUpCostData::GetGoldToNextMpLevel(int level, int maxLevel) const {
  return GetGoldToNextLevel(level * StaticValue::MAX_LEVEL_UPGRADE_CASTLE / maxLevel);
}
