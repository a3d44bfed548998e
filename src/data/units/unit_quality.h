// What each grade of heroes and turrets allows, and what the next one costs: content/tables/unit_qualities.json.
#pragma once
#include "core/ids/units.h"
#include "data/static_table.h"

struct UnitQualityData {
  std::string GetQualityName() const;  // in the player's language
  std::string GetLabel() const;        // the same, in its colour

  Quality quality = Quality::COMMON;
  std::string qualityName;          // English
  std::string color;                // the palette's, of names, cards and reward cells
  int maxLevelUpgrade = 0;          // no unit gets beyond it before it evolves
  int fragmentEvolveNextLevel = 0;  // of the unit itself
  int requireEvolutionStones = 0;   // of its faction

  FIELDS(quality, qualityName, color, maxLevelUpgrade, fragmentEvolveNextLevel, requireEvolutionStones)
};

struct StaticUnitQualityData : StaticTable<UnitQualityData, &UnitQualityData::quality> {
  StaticUnitQualityData()
      : StaticTable("tables/unit_qualities", {.says = "[UnitQualityData] Not found=", .namesKey = true}) {}
};

std::string GetTierLabel(Tier tier);  // "SR", in the colour of its cells
