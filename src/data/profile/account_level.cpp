#include "data/profile/account_level.h"

#include <algorithm>

int StaticAccountLevelData::GetLevelByExp(int exp) const {
  const auto next = std::upper_bound(expLevels.begin(), expLevels.end(), exp);
  return std::max(1, int(next - expLevels.begin()));
}

float StaticAccountLevelData::GetLevelProgress(int exp) const {
  const int level = GetLevelByExp(exp);
  if (level >= MaxLevel()) return 1;
  const int begin = expLevels.at(std::size_t(level - 1)), end = expLevels.at(std::size_t(level));
  return std::clamp(float(exp - begin) / float(end - begin), 0.f, 1.f);
}
