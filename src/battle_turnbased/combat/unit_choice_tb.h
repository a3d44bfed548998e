// Choosing among units. All of these keep the order of equals, and give fewer when there are fewer.
//   Weakest(Enemies(), 2)      Highest(Allies(), 1, &Stats::attackTB)      RandomOf(Without(Allies(), *this), 1)
#pragma once
#include "battle_turnbased/combat/base_unit_tb.h"

inline UnitsTB First(UnitsTB units, int count) {
  if (int(units.size()) > count) units.resize(std::size_t(std::max(count, 0)));
  return units;
}

template <class Value>
UnitsTB FirstBy(UnitsTB units, int count, const Value& value) {  // those with the lowest
  std::stable_sort(units.begin(), units.end(), [&](const auto& a, const auto& b) { return value(*a) < value(*b); });
  return First(std::move(units), count);
}

template <class Fits>
UnitsTB Where(UnitsTB units, const Fits& fits) {
  std::erase_if(units, [&](const Ref<BaseUnitTB>& unit) { return !fits(*unit); });
  return units;
}

inline UnitsTB Alive(UnitsTB units) {
  return Where(std::move(units), [](const BaseUnitTB& unit) { return !unit.IsDead(); });
}
inline UnitsTB Without(UnitsTB units, const BaseUnitTB& one) {
  return Where(std::move(units), [&](const BaseUnitTB& unit) { return &unit != &one; });
}
inline UnitsTB Weakest(UnitsTB units, int count) {  // by their HP, not by the share of them
  return FirstBy(std::move(units), count, [](const BaseUnitTB& unit) { return unit.hp; });
}
inline UnitsTB Highest(UnitsTB units, int count, float Stats::* stat) {
  return FirstBy(std::move(units), count, [stat](const BaseUnitTB& unit) { return -(unit.stats.*stat); });
}
inline UnitsTB LeastEnergy(UnitsTB units) {  // one
  return FirstBy(std::move(units), 1, [](const BaseUnitTB& unit) { return unit.energy; });
}
inline UnitsTB RandomOf(UnitsTB units, int count) {
  chance.Shuffle(units);
  return First(std::move(units), count);
}
