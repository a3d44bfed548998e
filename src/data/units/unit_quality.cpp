#include "data/units/unit_quality.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"

std::string UnitQualityData::GetQualityName() const {
  if (quality < Quality::IMMORTAL_I) return Localize(qualityName);
  return Localize("Immortal") + " " + ToRomanNumeral(int(quality) - int(Quality::MYTHIC));
}
