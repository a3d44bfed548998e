#include "data/missions/mission_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "data/static_table.h"

std::string MissionDetail::GetDescription(std::int64_t target) const {
  const bool isSingular = target < 2 && !formatDescriptionSingular.empty();
  return Localize(isSingular ? formatDescriptionSingular : formatDescriptionFormular, target);
}

const MissionData* StaticMissionData::GetData(MissionType type) const {
  const auto found = std::ranges::find(missions, type, &MissionData::type);
  if (found != missions.end()) return &*found;
  DebugCustom::LogError("Not found mission=" + NameOrNumber(type));
  return nullptr;
}

int StaticMissionData::GetMaxPoint() const {
  int most = 0;
  for (const RewardMissionData& chest : chestRewards) most = std::max(most, chest.requirePoint);
  return most;
}

const RewardMissionData* StaticMissionData::GetChest(int index) const {
  if (index >= 0 && index < int(chestRewards.size())) return &chestRewards[std::size_t(index)];
  DebugCustom::LogError(Format("Invalid index={0}", index));
  return nullptr;
}

int StaticMissionData::GetRequirePoint(int chestIndex) const {
  constexpr int kUnreachable = 1000;
  const RewardMissionData* chest = GetChest(chestIndex);
  return chest ? chest->requirePoint : kUnreachable;
}

const RewardData* StaticMissionData::GetRewards(int chestIndex) const {
  const RewardMissionData* chest = GetChest(chestIndex);
  return chest ? &chest->rewards : nullptr;
}
