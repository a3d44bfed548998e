// The battle being prepared or played: DynamicValue::Instance().curGameMode = GameMode::ARENA;
#pragma once
#include "core/ids/game_mode.h"
#include "core/this_run.h"
#include "data/units/team_data.h"

struct DynamicValue {
  static DynamicValue& Instance() { return ThisRun<DynamicValue>(); }

  GameMode curGameMode = GameMode::CAMPAIGN;
  TeamData playerTeamData;  // real-time
  TeamDataTB teamA, teamB;  // turn-based: the player's and the other side's
  int lastPlayedCampaignStage = 101;
  bool isPlayingCompletedStage = false, isPlayingCampaignHard = false;
  bool isBossHard = false;
  bool isTrialHero = false;  // or turret
  bool isAutoFire = false;
  bool isPowerUpWatchAds = false;
  std::string userNameOpponent;     // of a turn-based battle
  int lastChallengeMazeIndex = -1;  // the maze tile whose monster is fought
};
