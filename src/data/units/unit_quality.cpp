#include "data/units/unit_quality.h"

#include "startup/localize_manager.h"

std::string UnitQualityData::GetQualityName() const {
  if (quality < Quality::IMMORTAL_I) return Localize(qualityName);
  constexpr const char* kNumerals[] = {"I", "II", "III", "IV", "V", "VI"};
  return Localize("Immortal") + " " + kNumerals[int(quality) - int(Quality::IMMORTAL_I)];
}
