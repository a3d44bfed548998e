// From what the gear tables are made. From each set to the next stronger one, a stat rises by one step; in duels it may
// be several.
#pragma once
#include "core/ids.h"
#include "data/stats.h"

struct RisingModifier {
  StatsModifierType type = StatsModifierType::NONE;
  float first = 0;  // of the weakest set
  float step = 0;
  FIELDS(type, first, step)
};

struct GearStats {
  std::vector<RisingModifier> campaign, turnBased;
  FIELDS(campaign, turnBased)
};

struct GearGrade {
  std::string name;
  std::array<std::string, 4> gearNames;  // by slot
  int goldForge = 0, goldSell = 0;       // of its first set; the second costs twice as much, and so on
  FIELDS(name, gearNames, goldForge, goldSell)
};

struct GearRecipe {
  std::vector<int> stepsInDuels;               // from the weakest set to each one
  std::array<GearStats, 4> gears;              // by slot
  std::vector<GearStats> setBonuses;           // by the sets' stars
  std::vector<GearGrade> grades;               // from common to mythic
  OrderedMap<GearSetID, GearSetID> materials;  // the set that each set is forged from
  FIELDS(stepsInDuels, gears, setBonuses, grades, materials)
};
