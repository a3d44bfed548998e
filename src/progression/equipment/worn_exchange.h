// What a hero or turret gains and loses by other gears and gemstones, and how he reads that.
#pragma once
#include "core/ids/gears.h"
#include "data/stats.h"

class OwnedUnit;

StatsModifiers BonusesOfWorn(const OwnedUnit& unit, bool isTurnBased);  // of gears, their sets and gemstones

struct WornExchange {
  StatsModifiers losses, gains;

  WornExchange(const StatsModifiers& before, const StatsModifiers& after);
  // Each gear is better by itself: all that is lost is the bonus of a set, which often was for the whole castle.
  WornExchange(const std::vector<GearID>& worn, const std::vector<GearID>& better, bool isTurnBased);

  // In points, as his page shows it: a gemstone's points and another's share of it can't be compared.
  void SumUpAttack(float more);
  std::string Text(bool inPairs = false) const;  // a line for each change, or for two that have room beside each other
};
