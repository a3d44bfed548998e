/*
 * Builds the coloured names of grades and tiers; a tier borrows the colour of the quality that
 * belongs to it.
 */
#include "data/units/unit_quality.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/unit_rules.h"
#include "data/units/static_unit_data.h"

std::string UnitQualityData::GetQualityName() const {
  if (quality < Quality::IMMORTAL_I) return Localize(qualityName);
  // Counted from MYTHIC, so the grade one above it reads "Immortal I".
  return Localize("Immortal {0}", ToRomanNumeral(int(quality) - int(Quality::MYTHIC)));
}

std::string UnitQualityData::GetLabel() const { return Format("<color={0}>{1}</color>", color, GetQualityName()); }

std::string GetTierLabel(Tier tier) {
  const UnitQualityData& quality = GameData::staticData.units->GetQualityData(GetQualityByTier(tier));
  return Format("<color={0}>{1}</color>", quality.color, NameOf(tier));
}
