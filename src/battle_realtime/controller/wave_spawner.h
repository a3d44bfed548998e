// Brings in the enemies of a stage, wave after wave. The next wave begins when the last enemy of this one has come, no
// matter who still lives.
//   WaveSpawner spawner(stage.waves);
//   spawner.Step(Time::step, [](const GroupSpawnData& group) { ... one enemy of this group comes now ... });
#pragma once
#include "data/campaign/campaign_stage.h"

class WaveSpawner {
public:
  WaveSpawner() = default;  // nobody comes
  explicit WaveSpawner(const std::vector<CampaignSpawnWaveData>& waves) : waves(&waves) { BeginWave(); }

  void Step(float seconds, const std::function<void(const GroupSpawnData&)>& spawn);
  void Stop() { waves = nullptr; }  // nobody comes any more

  const CampaignSpawnWaveData* Wave() const;  // the one that is coming in; none before and after all of them
  bool IsDone() const { return !Wave(); }

private:
  struct Group {
    GroupSpawnData data;
    float wait;  // seconds until its next enemy
    int spawned = 0;
  };
  const std::vector<CampaignSpawnWaveData>* waves = nullptr;
  std::size_t index = 0;
  std::vector<Group> groups;

  void BeginWave();
};
