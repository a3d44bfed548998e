// What the files of relics share, apart from the controller that every unit knows: so a new relic rebuilds no unit.
#pragma once
#include "battle_turnbased/relics/relic_controller.h"
#include "data/relics/relic_data.h"

// One relic of a battle, at the level at which it acts.
struct ActingRelic {
  RelicController& controller;
  const RelicData& kind;
  int level;

  float AtLevel(const std::vector<float>& values) const { return values.at(std::size_t(level - 1)); }
  float Value() const { return AtLevel(kind.values); }

  StatsModifiers GetModifiers(const BaseUnitTB& unit) const;  // of one in the player's team
  void React(const RelicEvent& event) const;
};
