#include "data/records/user_campaign_data.h"

#include <algorithm>

#include "core/game_config.h"
#include "core/ids/profile.h"
#include "core/master_info.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"

namespace {
const CampaignMapData* MapAt(int mapIndex) { return GameData::staticData.campaign->GetMapData(mapIndex); }

// Old saves list all won stages with their stars, the new ones only those that lack some.
bool KeepIncomplete(IdMap<int>& completed, IdMap<int>& incompleted) {
  if (completed.empty()) return false;
  incompleted.clear();
  for (const auto& [stage, stars] : completed)
    if (stars == 1 || stars == 2) incompleted[stage] = stars;
  completed.clear();
  return true;
}
}  // namespace

void UserCampaignData::InitData() {
  currentStageId = GameConfig::Instance()->campaignStage;
  currentStageIdHard = GameConfig::Instance()->campaignStageHard;
  isDataChanged = true;
}

void UserCampaignData::RefreshNewDay() {
  dailyWin = dailyPlayed = 0;
  isDataChanged = true;
}

// ---- after loading
void UserCampaignData::ValidateData() {
  if (currentStageId == 104) User().profile.SetCompleteTutorial(TutorialType::CLAIM_REWARDS);

  ValidateStage(currentStageId, isPassedCurrentStage, newer);
  if (currentStageId > 101 && !canReceiveAfkRewards) StartAfkTime();
  isDataChanged |= KeepIncomplete(completedStars, incompletedStages);
  isDataChanged |= KeepIncomplete(completedStarsHard, incompletedStagesHard);
  ValidateHardMode();
}

// Beyond the end of a map, or of the last one: that end is won. Before the beginning of one: there he stands.
void UserCampaignData::ValidateStage(int& stageId, bool& isPassed, NewerStage& newer) {
  const StaticCampaignData& maps = *GameData::staticData.campaign;
  if (maps.empty() || maps.GetStageData(stageId)) return;
  const CampaignMapData& map =
      maps[std::size_t(std::clamp(CampaignUtils::GetMapIndex(stageId), 0, int(maps.size()) - 1))];
  const int first = CampaignUtils::GetStageId(map.mapIndex, 0), last = first + map.numberStages - 1;
  const bool isNewer = stageId > last && CampaignUtils::GetMapIndex(stageId) < 2 * int(maps.size());  // or damaged
  if (isNewer) newer = {stageId, isPassed, last};
  isPassed = stageId > last;
  if (isNewer)
    stageId = last;
  else
    Limit(stageId, first, last);
}

void TypeRules<UserCampaignData>::Write(Json& to, UserCampaignData from) {
  const auto restore = [](const UserCampaignData::NewerStage& newer, int& stageId, bool& isPassed) {
    if (stageId != newer.heldAt) return;  // none, or he went on to a map that was missing
    stageId = newer.stageId;
    isPassed = newer.isPassed;
  };
  restore(from.newer, from.currentStageId, from.isPassedCurrentStage);
  restore(from.newerHard, from.currentStageIdHard, from.isPassedCurrentStageHard);
  WriteObject(to, &from, VisitAll<UserCampaignData>);
}

void UserCampaignData::ValidateHardMode() {
  if (currentStageIdHard <= 101) {
    isDataChanged |= currentStageIdHard < 101 || isPassedCurrentStageHard || !incompletedStagesHard.empty();
    currentStageIdHard = 101;
    isPassedCurrentStageHard = false;
    incompletedStagesHard.clear();
  }
  ValidateStage(currentStageIdHard, isPassedCurrentStageHard, newerHard);
  KeepHardModeBehind();
}

// Where it had caught up, it goes on as soon as normal mode has.
void UserCampaignData::KeepHardModeBehind() {
  const bool isAhead = currentStageIdHard > currentStageId;
  const bool mayGoOn = currentStageIdHard < currentStageId && isPassedCurrentStageHard;
  if (!isAhead && !mayGoOn) return;
  currentStageIdHard = isAhead ? currentStageId : CampaignUtils::GetNextStageId(currentStageIdHard);
  isPassedCurrentStageHard = false;
  isDataChanged = true;
}

// ---- battles
void UserCampaignData::SetDailyWinForEvents() {
  if (currentStageId <= 110) return;
  ++dailyWin;
  isDataChanged = true;
}

void UserCampaignData::WinStage(bool isModeHard) {
  isModeHard ? WinHardStage() : WinNormalStage();
  isDataChanged = true;
}

void UserCampaignData::WinHardStage() {
  if (currentStageIdHard == currentStageId) isPassedCurrentStageHard = true;
  if (currentStageIdHard < currentStageId) {
    currentStageIdHard = CampaignUtils::GetNextStageId(currentStageIdHard);
    isPassedCurrentStageHard = false;
    DebugCustom::LogFormat("[HARD] NextStage={0}", currentStageIdHard);
  }
  DebugCustom::LogFormat("[HARD] CurrentStage={0}, IsPassed={1}", currentStageIdHard, isPassedCurrentStageHard);
}

void UserCampaignData::WinNormalStage() {
  if (!canReceiveAfkRewards) StartAfkTime();
  isPassedCurrentStage = CampaignUtils::IsLastStageInMap(currentStageId);
  if (!isPassedCurrentStage) {
    currentStageId = CampaignUtils::GetNextStageId(currentStageId);
    DebugCustom::LogFormat("[NORMAL] NextStage={0}", currentStageId);
  }
  DebugCustom::LogFormat("[NORMAL] CurrentStage={0}, IsPassed={1}", currentStageId, isPassedCurrentStage);
  KeepHardModeBehind();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_TALENT)) User().abilities.ActiveTalentSystem();
}

void UserCampaignData::NextMap() {
  if (!isPassedCurrentStage) return;
  const int next = CampaignUtils::GetNextStageId(currentStageId);
  if (next == currentStageId) return;  // the whole campaign is won, and stays so
  currentStageId = next;
  isPassedCurrentStage = false;
  isDataChanged = true;
  KeepHardModeBehind();
}

void UserCampaignData::PassCampaignBoss(EnemyID id, int level) {
  if (std::ranges::find(passedBosses, SavedId(id)) == passedBosses.end()) passedBosses.push_back(id);
  highestLevelCampaignBoss = std::max(highestLevelCampaignBoss, level);
  isDataChanged = true;
}

// ---- stars
int UserCampaignData::GetStageStars(int stageId, bool isHardMode) const {
  const int current = isHardMode ? currentStageIdHard : currentStageId;
  const bool isPassed = isHardMode ? isPassedCurrentStageHard : isPassedCurrentStage;
  if (stageId > current || (stageId == current && !isPassed)) return 0;
  return (isHardMode ? incompletedStagesHard : incompletedStages).ValueOr(stageId, 3);
}

void UserCampaignData::SetStars(int stageId, int stars, bool isHardMode) {
  if (GetStageStars(stageId, isHardMode) >= stars) return;
  IdMap<int>& incompleted = isHardMode ? incompletedStagesHard : incompletedStages;
  if (stars < 3)
    incompleted[stageId] = stars;
  else
    incompleted.Remove(stageId);
  isDataChanged = true;
}

int UserCampaignData::GetMapStars(int mapIndex, bool isHardMode) const {
  const CampaignMapData* map = MapAt(mapIndex);
  int stars = 0;
  for (int stage = 0; map && stage < map->numberStages; ++stage)
    stars += GetStageStars(CampaignUtils::GetStageId(mapIndex, stage), isHardMode);
  return stars;
}

int UserCampaignData::GetTotalCompletedStars() const {
  int stars = 0;
  for (int mapIndex = 0; mapIndex <= CampaignUtils::GetMapIndex(currentStageId); ++mapIndex)
    stars += GetMapStars(mapIndex, false);
  return stars;
}

// ---- star chests
bool UserCampaignData::IsClaimedChest(int mapIndex, int chestIndex, bool isHardMode) const {
  const std::vector<SavedId>* chests = (isHardMode ? claimedChestsHard : claimedChests).Find(mapIndex);
  return chests && std::ranges::find(*chests, SavedId(chestIndex)) != chests->end();
}

bool UserCampaignData::IsReadyChest(int mapIndex, int chestIndex, bool isHardMode) const {
  const int current = isHardMode ? currentStageIdHard : currentStageId;
  if (mapIndex > CampaignUtils::GetMapIndex(current) || IsClaimedChest(mapIndex, chestIndex, isHardMode)) return false;
  const CampaignMapData* map = MapAt(mapIndex);
  return map && GetMapStars(mapIndex, isHardMode) >= map->numberStages * (chestIndex + 1);
}

int UserCampaignData::GetNumberReadyChest(int mapIndex, bool isHardMode) const {
  int count = 0;
  for (int chest = 0; chest < 3; ++chest) count += IsReadyChest(mapIndex, chest, isHardMode);
  return count;
}

bool UserCampaignData::HasReadyChest() const {
  for (int mapIndex = 0; mapIndex <= CampaignUtils::GetMapIndex(currentStageId); ++mapIndex)
    if (GetNumberReadyChest(mapIndex, false) > 0) return true;
  return false;
}

bool UserCampaignData::ClaimChest(int mapIndex, int chestIndex, bool isHardMode) {
  if (!IsReadyChest(mapIndex, chestIndex, isHardMode)) return false;
  (isHardMode ? claimedChestsHard : claimedChests)[mapIndex].push_back(chestIndex);
  return isDataChanged = true;
}

// ---- idle time
void UserCampaignData::StartAfkTime() {
  canReceiveAfkRewards = true;
  ResetAfkTime();
}

void UserCampaignData::ResetAfkTime() {
  lastTimeGetAfkRewards = MasterInfo::GetCurrentDateTime();
  isAfkTimeOfDevice = !MasterInfo::IsFetchedData();
  isDataChanged = true;
}

void UserCampaignData::CheckAfkTime() {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  if (isAfkTimeOfDevice) {
    lastTimeGetAfkRewards = lastTimeGetAfkRewards + (now - DeviceNow());
    isAfkTimeOfDevice = false;
    isDataChanged = true;
  }
  if (lastTimeGetAfkRewards > now) ResetAfkTime();
}
