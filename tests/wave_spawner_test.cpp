#include "battle_realtime/controller/wave_spawner.h"

#include <gtest/gtest.h>

#include "engine/base/format.h"

namespace {
constexpr float kStep = .125f;

// Who comes when: "1@2.125 " is enemy 1 after 2.125 s.
std::string Play(WaveSpawner& spawner, float seconds) {
  std::string log;
  for (float time = kStep; time <= seconds; time += kStep)
    spawner.Step(kStep, [&](const GroupSpawnData& group) { log += Format("{0}@{1} ", int(group.id), time); });
  return log;
}

GroupSpawnData Spawns(int id, float start, float interval, int count) {
  return {.id = EnemyID(id), .timeStart = start, .intervalSpawn = interval, .totalMonsters = count};
}

TEST(WaveSpawner, BeginsAWaveWhenTheLastEnemyOfTheOneBeforeHasCome) {
  const std::vector<CampaignSpawnWaveData> waves{{.groups = {Spawns(1, 1, 2, 2), Spawns(2, 2, 1, 1)}},
                                                 {.groups = {Spawns(3, .5f, 1, 2)}}};
  WaveSpawner spawner(waves);
  EXPECT_EQ(Play(spawner, 3), "1@1.125 2@2.125 ");
  EXPECT_EQ(spawner.Wave(), &waves[0]);
  EXPECT_EQ(Play(spawner, 10), "1@0.25 3@0.875 3@2 ");
  EXPECT_TRUE(spawner.IsDone());
}

TEST(WaveSpawner, BringsTheGroupsOfTemplatesToo) {
  const TemplateWaveData pair{{Spawns(0, 0, 1, 2)}};
  const std::vector<CampaignSpawnWaveData> waves{{.groups = {Spawns(1, 1, 1, 1)},
                                                  .isUseLevelEnemyObj = true,
                                                  .levelEnemyNormalInWave = 7,
                                                  .listTemplateWave = {{pair, EnemyID(2)}, {pair, EnemyID(3), 2.5f}}}};
  WaveSpawner spawner(waves);
  EXPECT_EQ(Play(spawner, 9), "2@0.125 1@1.125 2@1.25 3@2.625 3@3.75 ");
  for (const GroupSpawnData& group : waves[0].GetAllGroups()) EXPECT_EQ(group.level, 7);
}

TEST(WaveSpawner, DoesNotWaitForOneThatCannotBeMade) {
  const std::vector<CampaignSpawnWaveData> waves{{.groups = {Spawns(1, 0, 1, 1)}}, {.groups = {Spawns(2, 0, 1, 1)}}};
  WaveSpawner spawner(waves);
  const auto fail = [](const GroupSpawnData&) { throw std::runtime_error("no such model"); };
  EXPECT_THROW(spawner.Step(kStep, fail), std::runtime_error);
  EXPECT_EQ(Play(spawner, 1), "2@0.25 ");
}

TEST(WaveSpawner, SendsNobodyAfterAStop) {
  const std::vector<CampaignSpawnWaveData> waves{{.groups = {Spawns(1, 0, 1, 9)}}};
  WaveSpawner spawner(waves);
  EXPECT_NE(Play(spawner, 2), "");
  spawner.Stop();
  EXPECT_EQ(Play(spawner, 9), "");
  EXPECT_TRUE(spawner.IsDone());
}
}  // namespace
