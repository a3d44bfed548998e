// How far the player is in the campaign.
#include "core/game_config.h"
#include "core/ids/enemies.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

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
