// What a full team gains in turn-based battles from its heroes' factions: content/tables/faction_bonus.json.
#pragma once
#include "core/ids/units.h"
#include "data/stats.h"

struct TeamDataTB;

struct FactionBonusDataTB {
  static constexpr const char* kFile = "tables/faction_bonus";

  StatsModifiers GetModifiers(const TeamDataTB& team) const;

  // For one, two ... six heroes of the same faction.
  std::array<float, 6> hpIncreaseSameFaction{}, attackIncreaseSameFaction{};
  OrderedMap<FactionType, StatsModifier> perHero;  // for each hero of that faction

  FIELDS(hpIncreaseSameFaction, attackIncreaseSameFaction, perHero)
};
