#include "battle_realtime/controller/wave_spawner.h"

const CampaignSpawnWaveData* WaveSpawner::Wave() const {
  return waves && index < waves->size() ? &(*waves)[index] : nullptr;
}

void WaveSpawner::BeginWave() {
  groups.clear();
  if (const CampaignSpawnWaveData* wave = Wave())
    for (const GroupSpawnData& group : wave->GetAllGroups()) groups.push_back({group, group.timeStart});
}

void WaveSpawner::Step(float seconds, const std::function<void(const GroupSpawnData&)>& spawn) {
  if (IsDone()) return;
  bool isComing = false;
  for (Group& group : groups) {
    if (group.spawned == group.data.totalMonsters) continue;
    group.wait -= seconds;
    if (group.wait < 0) {
      group.wait = group.data.intervalSpawn;
      ++group.spawned;
      spawn(group.data);
    }
    isComing |= group.spawned < group.data.totalMonsters;
  }
  if (isComing) return;
  ++index;
  BeginWave();
}
