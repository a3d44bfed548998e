/*
 * Runs the daily missions from their making to the claim of their chests. GenerateNewMissions
 * copies the types from the static table, progress is counted here or read from other records, and
 * claimed missions give the points that open chests. Targets and points stay in the table, so a
 * change there also affects missions already saved.
 */
#include "data/user_mission_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "data/missions/mission_data.h"
#include "data/user_data.h"

// ---- one mission
const MissionData* UserMission::GetStaticData() const {
  // Only daily missions have a table; for others the result is null, and callers must check it.
  return duration == MissionDuration::Daily ? GameData::staticData.dailyMissions->GetData(type) : nullptr;
}

int UserMission::GetProgress() const {
  const UserData& user = GameData::userData;
  switch (type) {
    case MissionType::BATTLE_CAMPAIGN: return user.campaign.dailyPlayed;
    case MissionType::BATTLE_BOSS: return user.challenges.countPlayedBossHunting;
    case MissionType::BATTLE_GOLD_FARM: return user.challenges.countPlayedGoldFarming;
    // The battle types above ignore progress, so IncreaseProgress has no effect on whether they
    // are ready.
    default: return progress;
  }
}

bool UserMission::IsReady() const {
  const MissionData* data = GetStaticData();
  return data && !isClaimed && GetProgress() >= data->target;
}

bool UserMission::Complete() {
  if (!IsReady()) return false;
  return GameData::userData.missions.isDataChanged = isClaimed = true;
}

void UserMission::IncreaseProgress(int times) {
  progress += times;
  GameData::userData.missions.isDataChanged = true;
}

// ---- a day's missions
UserMission* MissionProgressData::GetData(MissionType type) {
  const auto found = std::ranges::find(missions, type, &UserMission::type);
  // Points into the vector: after a sort it may show another mission, and after new missions are
  // made it is invalid.
  if (found != missions.end()) return &*found;
  DebugCustom::LogError(Format("Not found type={0}", NameOf(type)));
  return nullptr;
}

void MissionProgressData::SortByCompleted() {
  const auto place = [](const UserMission& mission) {
    const MissionData* data = mission.GetStaticData();
    // False sorts before true: ready missions come first, then unfinished, claimed and, last of
    // all, those coming soon. Equal ones keep their order.
    return std::tuple(data && data->isComingSoon, mission.isClaimed, !mission.IsReady());
  };
  std::ranges::stable_sort(missions, std::less(), place);
}

int MissionProgressData::GetNumberReadyMission() const {
  return int(std::ranges::count_if(missions, &UserMission::IsReady));
}

// ---- its chests
int MissionProgressData::GetCompletedPoints() const {
  int points = 0;
  // Summed anew at each call: claimed missions of 10 and 20 points open a chest that requires 30.
  for (const UserMission& mission : missions)
    if (const MissionData* data = mission.GetStaticData(); data && mission.isClaimed) points += data->point;
  return points;
}

bool MissionProgressData::IsClaimedReward(int chestIndex) const {
  return std::ranges::find(claimedChests, SavedId(chestIndex)) != claimedChests.end();
}

bool MissionProgressData::IsReadyReward(int chestIndex) const {
  const auto& chests = GameData::staticData.dailyMissions->chestRewards;
  // An unclaimed index outside of the table makes at() throw.
  return !IsClaimedReward(chestIndex) && GetCompletedPoints() >= chests.at(std::size_t(chestIndex)).requirePoint;
}

bool MissionProgressData::ClaimReward(int chestIndex) {
  if (!IsReadyReward(chestIndex)) return false;
  claimedChests.push_back(chestIndex);
  return GameData::userData.missions.isDataChanged = true;
}

// ---- the record
void UserMissionData::GenerateNewMissions() {
  daily = MissionProgressData();
  for (const MissionData& mission : GameData::staticData.dailyMissions->missions)
    daily.missions.emplace_back().type = mission.type;
  isDataChanged = true;
}

void UserMissionData::ValidateData() {
  const auto isUnknown = [](const UserMission& mission) { return !mission.GetStaticData(); };
  // With |= a change noted earlier is kept when nothing is erased here.
  isDataChanged |= std::erase_if(daily.missions, isUnknown) > 0;
  if (daily.missions.empty()) GenerateNewMissions();
}
