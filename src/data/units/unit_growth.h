// How units grow with their levels. Some levels are milestones, whose step counts several times.
#pragma once
#include "core/ids/units.h"
#include "data/stats.h"

struct UnitGrowth {
  // Adds up the steps of `valueAt` over all levels gained; `worthAt` tells how often each counts.
  template <class Value, class Worth>
  static float Grown(float start, int level, Value valueAt, Worth worthAt) {
    float sum = 0, last = start;
    for (int gained = 1; gained < level; ++gained) {
      const float value = valueAt(gained);
      sum += worthAt(gained) * (value - last);
      last = value;
    }
    return start + sum;
  }

  // Heroes and turrets in real-time battles. The first divisor is that of a common unit, the last of a mythic one.
  static float Attack(const BaseStats& base, Tier tier, Quality quality, int level, const float (&divisors)[6]);

  static float Steep(int level);  // level^2.67: the part of an attack that outgrows the rest
  static int Grade(Quality quality) { return std::clamp(int(quality), 0, int(Quality::MYTHIC)); }
};
