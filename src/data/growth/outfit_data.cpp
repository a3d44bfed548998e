#include "data/growth/outfit_data.h"

#include "startup/master_info.h"

bool OutfitData::IsUnlocked() const { return MasterInfo::GetCurrentDateTime() >= dateUnlock; }

StatsModifiers OutfitCollectionBonusData::GetOwnedModifiers(int owned) const {
  OrderedMap<StatsModifierType, float> sums;
  for (const Step& step : steps)
    if (step.outfits <= owned)
      for (const StatsModifier& modifier : step.bonus) sums[modifier.type] += modifier.value;
  StatsModifiers modifiers;
  for (const auto& [type, value] : sums) modifiers.push_back({type, value});
  return modifiers;
}
