// The dungeon's settings: content/tables/dungeon.json.
#pragma once
#include "core/ids/heroes.h"
#include "core/ids/stats.h"
#include "engine/base/date_time.h"

struct DungeonData {
  static constexpr const char* kFile = "tables/dungeon";
  static constexpr int TOTAL_STAGES = 45, STAGES_PER_FLOOR = 15;
  static inline const DateCycle cycle{DateTime(2021, 5, 1), 2};  // one run each

  float GetBlessingValue(StatsModifierType statType, int countBlessing) const;

  std::vector<HeroID> sellHeroIds;                      // whose fragments the shop begins with
  OrderedMap<StatsModifierType, float> blessingValues;  // of one blessing
  FIELDS(sellHeroIds, blessingValues)
};
