// Odds as rows of an upper bound and a result: the first row whose bound the roll does not pass counts.
//   constexpr RollRow<int> kDamage[]{{.2f, 0}, {.7f, 1}, {1, 2}};      RollTable(kDamage, chance.Unit())
#pragma once
#include <cstddef>

template <class Result>
struct RollRow {
  float bound;
  Result result;
};

template <class Result, std::size_t kRows>
Result RollTable(const RollRow<Result> (&rows)[kRows], float roll) {
  for (const RollRow<Result>& row : rows)
    if (roll <= row.bound) return row.result;
  return rows[kRows - 1].result;
}
