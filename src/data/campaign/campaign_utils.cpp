#include "data/campaign/campaign_utils.h"

#include <charconv>

#include "core/game_config.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_map.h"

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
  return Localize("Unlock at campaign stage <color=cyan>{0}</color>", GetStageNameId(stageId));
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
