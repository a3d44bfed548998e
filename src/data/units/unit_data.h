// What the tables of heroes, turrets, enemies and the castle have in common.
#pragma once
#include "data/stats.h"

struct BaseUnitData {
  BaseStats baseStats;
};
