// Where stages stand: their numbers, and what follows what.
//   if (HasReached(CampaignUtils::STAGE_UNLOCK_SHOP)) ...
#pragma once
#include <string>
#include <vector>

#include "core/ids.h"
#include "core/ids/game_mode.h"
#include "data/unlock_stages.h"

struct CampaignUtils : UnlockStages {
  static int GetUnlockStage(ChallengeType mode);

  // 307 is map index 2, stage index 6, and "3-7" for players.
  static int GetMapIndex(int stageId) { return stageId / 100 - 1; }
  static int GetStageIndex(int stageId) { return stageId % 100 - 1; }
  static int GetStageId(int mapIndex, int stageIndex) { return (mapIndex + 1) * 100 + stageIndex + 1; }
  static std::string GetStageNameId(int stageId);
  static int GetStageId(const std::string& nameId);  // -1 when it is none
  static std::string GetMessageUnlockStage(int stageId);

  static int GetNextStageId(int curStageId);  // the last stage of the game is followed by itself
  static bool IsLastStageInMap(int stageId);
  static bool IsLastMap(int stageId);

  // How far the player is: data/records/reached_stages.cpp
  static const struct CampaignStageData* CurrentStageData();  // in normal mode; none only for a broken save
  static bool IsCompletedMap(int mapIndex, bool isModeHard);
  static bool IsCompletedAllMaps(bool isModeHard);
  static int GetLastCompletedMap();                        // its number, from 1; 0 is none
  static std::vector<EnemyID> GetListEnemyByCurrentMap();  // whom gold farming and trial battles draw from
  static std::vector<EnemyID> GetEnemiesOfReachedMaps();   // ... and boss hunting; bosses are not among them
  static std::vector<EnemyID> GetBossesToHunt();           // those that he has met; at least one

  // Rewards that are told in hours of idle income, of the player's stage if none is named. Gold and experience have a
  // least amount, for the first maps.
  static int GetIdleGold(float hours, const CampaignStageData* stage = nullptr);
  static int GetIdleExp(float hours);
  static int GetIdleTokens(float hours, const CampaignStageData* stage = nullptr);
};
