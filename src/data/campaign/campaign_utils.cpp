#include "data/campaign/campaign_utils.h"

#include <charconv>

#include "core/game_config.h"
#include "core/localize_manager.h"
#include "core/saved_id.h"
#include "data/campaign/campaign_map.h"
#include "data/records/user_campaign_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {

int NumberIn(std::string_view text) {
  int number = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}
}  // namespace

int CampaignUtils::GetUnlockStage(ChallengeType mode) {
  switch (mode) {
    case ChallengeType::NONE: return 0;
    case ChallengeType::GOLD_FARMING: return STAGE_UNLOCK_MODE_GOLD_HUNTING;
    case ChallengeType::BOSS_HUNTING: return STAGE_UNLOCK_MODE_BOSS_HUNTING;
    case ChallengeType::WORLD_BOSS: return STAGE_UNLOCK_MODE_WORLD_BOSS;
    case ChallengeType::ARENA: return STAGE_UNLOCK_MODE_ARENA;
    case ChallengeType::DUNGEON: return STAGE_UNLOCK_MODE_DUNGEON;
    case ChallengeType::TOWER: return STAGE_UNLOCK_MODE_TOWER;
    case ChallengeType::MAZE: return STAGE_UNLOCK_MODE_MAZE;
  }
  return 0;
}

// ---- numbers
std::string CampaignUtils::GetStageNameId(int stageId) {
  return stageId > 0 ? Format("{0}-{1}", stageId / 100, stageId % 100) : "";
}

int CampaignUtils::GetStageId(const std::string& nameId) {
  const int map = NumberIn(nameId.substr(0, nameId.find('-')));
  const int stage = NumberIn(nameId.substr(nameId.rfind('-') + 1));
  return map < 0 || stage < 0 ? -1 : GetStageId(map - 1, stage - 1);
}

std::string CampaignUtils::GetMessageUnlockStage(int stageId) {
  return Format(Localize("Unlock at campaign stage <color=cyan>{0}</color>"), GetStageNameId(stageId));
}

int CampaignUtils::GetNextStageId(int curStageId) {
  if (curStageId <= 0) {
    DebugCustom::LogError(Format("StageId={0}", curStageId));
    return 0;
  }
  if (!IsLastStageInMap(curStageId)) return curStageId + 1;
  return IsLastMap(curStageId) ? curStageId : GetStageId(GetMapIndex(curStageId) + 1, 0);
}

bool CampaignUtils::IsLastStageInMap(int stageId) {
  const CampaignMapData* map = GameData::staticData.campaign->GetMapDataByStageId(stageId);
  return map && stageId % 100 >= map->numberStages;
}

bool CampaignUtils::IsLastMap(int stageId) { return stageId / 100 >= GameConfig::Instance()->totalCampaignMaps; }

// ---- the player's place
const CampaignStageData* CampaignUtils::CurrentStageData() {
  return GameData::staticData.campaign->GetStageData(User().campaign.currentStageId);
}

bool CampaignUtils::IsCompletedMap(int mapIndex, bool isModeHard) {
  const int stage = isModeHard ? User().campaign.currentStageIdHard : User().campaign.currentStageId;
  const bool isPassed = isModeHard ? User().campaign.isPassedCurrentStageHard : User().campaign.isPassedCurrentStage;
  if (mapIndex != GetMapIndex(stage)) return mapIndex < GetMapIndex(stage);
  return isPassed && IsLastStageInMap(stage);
}

bool CampaignUtils::IsCompletedAllMaps(bool isModeHard) {
  return IsCompletedMap(GameConfig::Instance()->totalCampaignMaps - 1, isModeHard);
}

int CampaignUtils::GetLastCompletedMap() {
  const int mapIndex = GetMapIndex(User().campaign.currentStageId);
  return IsCompletedMap(mapIndex, false) ? mapIndex + 1 : mapIndex;
}

std::vector<EnemyID> CampaignUtils::GetListEnemyByCurrentMap() {
  if (User().campaign.currentStageId < 400) return GetEnemiesOfReachedMaps();
  const CampaignStageData* data = CurrentStageData();
  return data ? data->enemyIDs : std::vector<EnemyID>();
}

std::vector<EnemyID> CampaignUtils::GetBossesToHunt() {
  std::vector<EnemyID> bosses;
  for (const SavedId id : User().campaign.passedBosses)
    if (const EnemyID boss{id}; boss != EnemyID::BOSS_M3_SHARK && GameData::staticData.units->enemies.Find(boss))
      bosses.push_back(boss);
  if (bosses.empty()) bosses.push_back(EnemyID::BOSS_M1_BASEBALL);
  return bosses;
}

std::vector<EnemyID> CampaignUtils::GetEnemiesOfReachedMaps() {
  const int end = User().campaign.currentStageId / 100 * 10;
  std::vector<EnemyID> enemies;
  for (const auto& [id, name] : NamesOf(EnemyID::NONE).All())
    if (id > 0 && id < end) enemies.push_back(EnemyID(id));  // each map's theme has a block of ten
  return enemies;
}

bool HasReached(int stageId) { return User().campaign.currentStageId >= stageId; }
