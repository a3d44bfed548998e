// What a map's author decides about its stages. The waves, their strength and their rewards follow from it.
#pragma once
#include "data/campaign/campaign_stage.h"

struct StageRecipe {
  // A value at the first and at the last stage of the map; those between lie on a line.
  struct Rise {
    int first = 0, last = 0;
    int At(int stage, int numberStages) const;
  };
  struct Newcomer {  // an enemy and the first stage, from 1, in which it fights
    EnemyID id = EnemyID::NONE;
    int stage = 1;
    FIELDS(id, stage)
  };
  struct Boss {
    EnemyID id = EnemyID::NONE;
    int stage = 0, level = 1;
    FIELDS(id, stage, level)
  };
  struct Gift {  // more rewards for the first victory
    int stage = 0;
    std::vector<RewardData> rewards;
    FIELDS(stage, rewards)
  };

  std::vector<Newcomer> enemies;
  std::vector<std::string> plans;  // of formations.json, stage by stage, and again from the first when they end
  std::vector<Boss> bosses;
  std::vector<Gift> gifts;
  std::vector<GearDropData> gearDropData;
  Rise level, gold, expAccount, goldPerMinute, expAccountPerMinute, tokenPerHour;
  FIELDS(enemies, plans, bosses, gifts, gearDropData, level, gold, expAccount, goldPerMinute, expAccountPerMinute,
         tokenPerHour)
};

template <>
struct TypeRules<StageRecipe::Rise> {  // [first, last]
  static void Read(const Json& from, StageRecipe::Rise& to) {
    std::array<int, 2> ends{};
    TypeRules<std::array<int, 2>>::Read(from, ends);
    to = {ends[0], ends[1]};
  }
  static void Write(Json& to, const StageRecipe::Rise& from) {
    TypeRules<std::array<int, 2>>::Write(to, {from.first, from.last});
  }
};
