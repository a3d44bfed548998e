// What the author of a map decides about its stages. Their waves, levels and rewards follow from it when the game
// starts: nobody writes 280 stages by hand.
#pragma once
#include "data/campaign/campaign_stage.h"
#include "data/static_table.h"

// How the waves of a stage are built, whoever comes: content/tables/campaign/plans.json.
struct StagePlan {
  struct Group {
    EnemyCategory who = EnemyCategory::BALANCE;
    bool isElite = false;  // one strong enemy, whatever the count
    int count = 1;
    float start = 0, every = 1;  // seconds
    LineSpawn lane = LineSpawn::NONE;
    FIELDS(who, isElite, count, start, every, lane)
  };
  std::string name;
  std::vector<std::vector<Group>> waves;
  FIELDS(name, waves)
};
struct StagePlans : StaticTable<StagePlan, &StagePlan::name> {
  StagePlans() : StaticTable("tables/campaign/plans") {}
};

struct StageRecipe {
  // A value at the first and at the last stage of the map; those between lie on a line.
  using Rise = std::array<int, 2>;

  // All stages below are counted from 1.
  struct Newcomer {
    EnemyID id{};
    int stage = 1;  // its first one, which it opens alone
    FIELDS(id, stage)
  };
  struct Boss {
    EnemyID id{};
    int stage = 0, level = 1;
    FIELDS(id, stage, level)
  };
  struct Gift {  // more rewards for the first victory
    int stage = 0;
    std::vector<RewardData> rewards;
    FIELDS(stage, rewards)
  };

  std::vector<CampaignStageData> MakeStages(int mapIndex, int numberStages, const StagePlans& allPlans) const;

  std::vector<Newcomer> enemies;
  std::vector<std::string> plans;  // stage by stage, and again from the first one
  std::vector<Boss> bosses;
  std::vector<Gift> gifts;
  std::vector<GearDropData> gearDropData;
  std::vector<int> level;  // of its enemies, stage by stage: each asks a little more of the player than the one before
  // Of one heavy enemy who follows the crowd; 0: none. Boss hunting and gold farming go by a stage's highest level.
  Rise rearguardLevel{};
  Rise crowd{100, 100};  // percent of a plan's counts
  Rise gold{}, expAccount{}, goldPerMinute{}, expAccountPerMinute{}, tokenPerHour{};
  FIELDS(enemies, plans, bosses, gifts, gearDropData, level, rearguardLevel, crowd, gold, expAccount, goldPerMinute,
         expAccountPerMinute, tokenPerHour)
};
