// One stage of the campaign: DynamicValue's lastPlayedCampaignStage. It is won when the last wave has come and nobody
// of it lives; the death of its last boss keeps away who has not come yet.
#pragma once
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/wave_spawner.h"

class ModeCampaign : public BaseMode {
public:
  void StartGame() override;
  void OnCreate() override;
  void OnPhysicsStep() override;
  bool MayReplay() const override { return true; }
  Color Light() const;       // over the stage's ground
  std::string Road() const;  // what lies on it: a model
  float PaidFor(float collectedGold) const override;
  void Replay() override;

  FIELDS(colorBgModeHard, roads, roadsBySea, seaMap)

protected:
  void SetLayoutMap() override;
  void Finish(bool isWin) override;
  const char* ResultScreen(bool isWin) const override;
  void PauseEnemyAndSpawn(bool isPaused) override { isPauseSpawn = isPaused; }  // the castle still mends itself

private:
  Color colorBgModeHard;
  std::vector<std::string> roads, roadsBySea;
  int seaMap = 0;  // from 1
  const CampaignStageData* stage = nullptr;
  bool isReplay = false;  // the stage was won before: it pays little and opens nothing
  WaveSpawner spawner;
  bool isPauseSpawn = false;
  const CampaignSpawnWaveData* announcedWave = nullptr;  // the player was warned, if it brings a boss
  int countSpawned = 0, countEnemyDie = 0, countBossDie = 0;
  int totalEnemies = 1;  // a boss and all who come with it count as one

  Routine PaintWhatComes();
  void SpawnEnemy(const GroupSpawnData& group);
  void OnEnemyDie(const BaseUnit& enemy);
  std::vector<RewardData> GetWinRewards() const;
  std::vector<RewardData> GetLoseRewards() const;
  void SaveProgress();
};
