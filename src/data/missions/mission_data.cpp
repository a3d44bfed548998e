#include "data/missions/mission_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/localize_manager.h"

std::string MissionDetail::GetDescription(long target) const {
  const bool isSingular = target < 2 && !formatDescriptionSingular.empty();
  return Format(Localize(isSingular ? formatDescriptionSingular : formatDescriptionPlural), Format("{0:n0}", target));
}

const MissionData* StaticMissionData::GetData(MissionType type) const {
  const auto found = std::ranges::find(missions, type, &MissionData::type);
  if (found != missions.end()) return &*found;
  DebugCustom::LogError(Format("Not found mission={0}", int(type)));
  return nullptr;
}

int StaticMissionData::GetMaxPoint() const {
  int most = 0;
  for (const RewardMissionData& chest : chestRewards) most = std::max(most, chest.requirePoint);
  return most;
}
