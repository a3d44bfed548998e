// The dungeon's stages and rules: content/tables/dungeon.json. The player's run is in UserChallengeData.
#pragma once
#include "core/ids/stats.h"
#include "data/modes/season.h"
#include "data/reward.h"

struct DungeonStageData {
  std::vector<RewardData> GetCompleteRewards() const;  // of its fight
  std::vector<RewardData> GetCardRewards() const;      // three, drawn anew each time
  int DrawCardReward() const;                          // which of them the player gets, whichever card he takes

  int stageIndex = 0;
  int gold = 1000, stone = 1, tokens = 5;
  bool isRewardStage = false;  // no fight: he picks a card
  std::vector<RewardData> poolRewards;

  FIELDS(stageIndex, gold, stone, tokens, isRewardStage, poolRewards)
};

struct DungeonData {
  static constexpr const char* kFile = "tables/dungeon";
  static constexpr int TOTAL_STAGES = 45, STAGES_PER_FLOOR = 15;
  static constexpr float PERCENT_HP_HEAL = .5f;
  static constexpr int STONE_CONSUME_HEAL = 3, STONE_CONSUME_REVIVE = 3;
  static constexpr int PRICE_TOKEN = 50;  // gems for a stone
  static constexpr float BLESSING_BONUS_ATTACK_PERCENT = .05f, BLESSING_BONUS_HP_PERCENT = .1f;
  static constexpr float BLESSING_BONUS_CRIT_RATE = .05f, BLESSING_BONUS_SPEED = 15;
  static inline const DateCycle cycle{DateTime(2021, 5, 1), 2};  // one run each

  const DungeonStageData* GetDungeonStageData(int index) const;  // none, and an error in the log
  std::vector<RewardData> GetRewards(int stageIndex) const;
  static float GetPowerScale(int stageIndex);  // of its enemies, against the player's power when the run began
  static float GetBlessingValueX1(StatsModifierType statType);
  static float GetBlessingValue(StatsModifierType statType, int countBlessing);

  std::vector<DungeonStageData> stages;
  std::vector<HeroID> sellHeroIds;  // whose fragments the shop begins with

  FIELDS(stages, sellHeroIds)
};
