// A rule in steps: up to this level, that value.
//   ValueUpTo(level, {{20, 101}, {40, 110}}, 120)      120 above level 40
#pragma once
#include <initializer_list>

struct LevelStep {
  int lastLevel, value;
};

inline int ValueUpTo(int level, std::initializer_list<LevelStep> steps, int beyond) {
  for (const LevelStep& step : steps)
    if (level <= step.lastLevel) return step.value;
  return beyond;
}
