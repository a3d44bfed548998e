#include "data/units/unit_quality.h"

#include "core/shown_numbers.h"
#include "startup/localize_manager.h"

std::string UnitQualityData::GetQualityName() const {
  if (quality < Quality::IMMORTAL_I) return Localize(qualityName);
  return Localize("Immortal") + " " + ToRomanNumeral(int(quality) - int(Quality::MYTHIC));
}
