// One stage of the campaign: who attacks, what the first victory pays, and what the castle earns while nobody plays.
// Stages are numbered map x 100 + stage, from 101 on; players read 1-1.
#pragma once
#include "core/ids.h"
#include "core/ids/enemies.h"
#include "data/reward.h"

// Enemies of one kind that come one after the other.
struct GroupSpawnData {
  EnemyID id = EnemyID::STREET_1_BALANCE;
  EnemyType type = EnemyType::NORMAL;
  int level = 1;
  float timeStart = 0;      // seconds after the wave begins
  float intervalSpawn = 1;  // seconds between two of them
  int totalMonsters = 1;
  LineSpawn lineSpawn = LineSpawn::NONE;
  FIELDS(id, type, level, timeStart, intervalSpawn, totalMonsters, lineSpawn)
};

// Groups that come in the same order whoever they are.
struct TemplateWaveData {
  std::vector<GroupSpawnData> groups;
  FIELDS(groups)
};
struct InfoTemplateWaveData {
  TemplateWaveData templateWaveData;
  EnemyID idEnemyWaveTemplate{};    // who comes
  float timeStartWaveTemplate = 0;  // seconds by which all of them come later
  FIELDS(templateWaveData, idEnemyWaveTemplate, timeStartWaveTemplate)
};

// The next wave begins when the last enemy of this one has come.
struct CampaignSpawnWaveData {
  std::vector<GroupSpawnData> GetAllGroups() const;  // as they come, those of the templates last

  std::vector<GroupSpawnData> groups;
  bool isUseLevelEnemyObj = false;  // all enemies have the level of the wave, not that of their group
  int levelEnemyNormalInWave = -1;
  std::vector<InfoTemplateWaveData> listTemplateWave;
  bool isBoss = false;   // announced by a warning; always the last wave of its stage
  int quantityBoss = 0;  // so many enemies of type BOSS must die to end it
  FIELDS(groups, isUseLevelEnemyObj, levelEnemyNormalInWave, listTemplateWave, isBoss, quantityBoss)
};

struct GearDropData {
  GearSetID setId{};
  float rateDropPerMinute = 0;
  FIELDS(setId, rateDropPerMinute)
};

struct IdleBonus {  // shares of the plain idle income that VIP and talents add
  float exp = 0, gold = 0, tokens = 0;
  static IdleBonus OfPlayer();
};

struct CampaignStageData {
  std::vector<RewardData> GetCompleteRewards(bool isModeHard) const;  // of the first victory
  int GetTotalEnemy() const;                                          // a boss wave counts as one
  float GetAverageBounty() const;                                     // the gold that each enemy drops
  int GetHighestLevel() const;                                        // of its enemies; templates go unasked

  // What these minutes of idle time earn: the plain income, and all with its bonuses and what was found meanwhile.
  int GetIdleExp(int minutes) const;
  int GetIdleGold(int minutes) const;
  int GetIdleTokens(int minutes) const;
  std::vector<RewardData> GetIdleRewards(int minutes, const std::vector<RewardData>& finds) const;
  std::vector<RewardData> DrawIdleFinds(int from, int minutes) const;  // by lot, for the minutes from one to the other
  std::vector<RewardData> GetTimeMachineRewards(int hours, int count) const;

  int id = 0;
  bool isStageBoss = false;  // no more rewards for an ad after the victory
  std::vector<CampaignSpawnWaveData> waves;
  int gold = 0, gems = 0, expAccount = 0;
  std::vector<RewardData> completeRewards;  // more for the first victory, not in hard mode
  bool isHideButtonWatchAds = false;
  int goldPerMinute = 0, expAccountPerMinute = 0, tokenPerHour = 0;  // idle income
  std::vector<GearDropData> gearDropData;                            // idle finds
  std::vector<EnemyID> enemyIDs;                                     // all that appear

  FIELDS(id, isStageBoss, waves, gold, gems, expAccount, completeRewards, isHideButtonWatchAds, goldPerMinute,
         expAccountPerMinute, tokenPerHour, gearDropData, enemyIDs)
};
