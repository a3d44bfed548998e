#include "data/records/user_mission_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "data/missions/mission_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"

namespace {
const StaticMissionData& TableOf(MissionDuration duration) {
  if (duration == MissionDuration::Weekly) return *GameData::staticData.weeklyMissions;
  return *GameData::staticData.dailyMissions;
}
}  // namespace

// ---- one mission
const MissionData* UserMission::GetStaticData() const { return TableOf(duration).GetData(Type()); }

int UserMission::GetProgress() const {
  if (duration == MissionDuration::Weekly) return progress;
  const UserData& user = User();
  switch (Type()) {
    case MissionType::BATTLE_CAMPAIGN: return user.campaign.dailyPlayed;
    case MissionType::BATTLE_BOSS: return user.challenges.countPlayedBossHunting;
    case MissionType::BATTLE_GOLD_FARM: return user.challenges.countPlayedGoldFarming;
    default: return progress;
  }
}

bool UserMission::IsReady() const {
  const MissionData* data = GetStaticData();
  return data && !isClaimed && GetProgress() >= data->target;
}

bool UserMission::Complete() {
  if (!IsReady()) return false;
  return User().missions.isDataChanged = isClaimed = true;
}

void UserMission::IncreaseProgress(int times) {
  progress = std::max(0, progress + times);
  User().missions.isDataChanged = true;
}

// ---- the missions of a day or a week
const StaticMissionData& MissionProgressData::Table() const { return TableOf(duration); }

void MissionProgressData::GenerateNewMissions() {
  missions.clear();
  claimedChests.clear();
  for (const MissionData& mission : Table().missions) {
    UserMission& begun = missions.emplace_back();
    begun.duration = duration;
    begun.type = int(mission.type);
  }
  User().missions.isDataChanged = true;
}

void MissionProgressData::ValidateData() {
  const auto isUnknown = [](const UserMission& mission) {
    if (mission.GetStaticData()) return false;
    DebugCustom::LogError(Format("Mission Invalid={0}", mission.type));
    return true;
  };
  if (std::erase_if(missions, isUnknown) > 0) User().missions.hasDroppedData = true;
  if (missions.empty()) GenerateNewMissions();
}

UserMission* MissionProgressData::GetData(MissionType type) {
  const auto found = std::ranges::find(missions, type, &UserMission::Type);
  if (found != missions.end()) return &*found;
  DebugCustom::LogError(Format("Not found type={0}", NameOf(type)));
  return nullptr;
}

void MissionProgressData::SortByCompleted() {
  const auto place = [](const UserMission& mission) {
    const MissionData* data = mission.GetStaticData();
    return std::tuple(data && data->isComingSoon, mission.isClaimed, !mission.IsReady());
  };
  if (std::ranges::is_sorted(missions, std::less(), place)) return;
  std::ranges::stable_sort(missions, std::less(), place);
  User().missions.isDataChanged = true;
}

int MissionProgressData::GetNumberReadyMission() const {
  return int(std::ranges::count_if(missions, &UserMission::IsReady));
}

bool MissionProgressData::IsAnythingReady() const {
  bool isChestReady = false;
  for (int chest = 0; chest < int(Table().chestRewards.size()); ++chest) isChestReady |= IsReadyReward(chest);
  return isChestReady || GetNumberReadyMission() > 0;
}

// ---- its chests
int MissionProgressData::GetCompletedPoints() const {
  int points = 0;
  for (const UserMission& mission : missions)
    if (const MissionData* data = mission.GetStaticData(); data && mission.isClaimed) points += data->point;
  return points;
}

bool MissionProgressData::IsClaimedReward(int chestIndex) const {
  return std::ranges::find(claimedChests, SavedId(chestIndex)) != claimedChests.end();
}

bool MissionProgressData::IsReadyReward(int chestIndex) const {
  return !IsClaimedReward(chestIndex) && GetCompletedPoints() >= Table().GetRequirePoint(chestIndex);
}

bool MissionProgressData::ClaimReward(int chestIndex) {
  if (!IsReadyReward(chestIndex)) return false;
  claimedChests.push_back(chestIndex);
  return User().missions.isDataChanged = true;
}

// ---- the record
void UserMissionData::ValidateData() {
  weekly.duration = MissionDuration::Weekly;  // old saves may say something else of a list that was never used
  daily.ValidateData();
  weekly.ValidateData();
}

void UserMissionData::Count(MissionType type, int times) {
  for (MissionProgressData* list : {&daily, &weekly})
    for (UserMission& mission : list->missions)
      if (mission.Type() == type) mission.IncreaseProgress(times);
}
