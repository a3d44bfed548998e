// The maze's settings: content/tables/maze.json. Its shop stands with the others in token_shops.json.
#pragma once
#include "data/modes/maze_board.h"
#include "engine/base/date_time.h"

ENUM(MazeFloorType, Monster, Boss, Rewarded)
ENUM(MazeTempleBlessing, Revive, Heal, Energy)

// One kind of tile.
struct MazeBlockDetail {
  static constexpr int BLOCK_OPENED_TO_USE_ABILITY_WATCHER = 2, BLOCK_OPENED_TO_USE_ABILITY_SHAMAN = 3,
                       BLOCK_OPENED_TO_USE_ABILITY_PRIEST = 3;
  static int GetAbilityPeriod(MazeBlockType type);  // in opened tiles; 0 for those who don't act on the board

  std::string GetName() const;  // in the player's language, as the next two
  std::string GetDescription() const;
  std::string GetDescription(MazeTempleBlessing blessing) const;

  MazeBlockType type = MazeBlockType::None;
  std::string name, description;  // English; {0}, {1} and {2} stand for the values as percentages
  std::string icon;               // a sprite
  float specialMonsterPower = 1;
  int maxCountOnFloor = 0;              // of a special monster or an item; 0: any number
  std::vector<float> values;            // the table tells what they mean for each kind
  std::vector<std::string> formatDesc;  // the temple's, by MazeTempleBlessing
  FIELDS(type, name, description, icon, specialMonsterPower, maxCountOnFloor, values, formatDesc)
};

struct MazeFloorData {
  MazeBoard GenerateMaze() const;  // throws when the kinds of monsters or items run out

  static std::vector<RewardData> GetBagPoolRewards();
  std::vector<RewardData> GetChestPoolRewards() const;
  int GetChestPassPoints() const;

  int floorIndex = 0;
  MazeFloorType type = MazeFloorType::Monster;
  int monsters = 0;  // in all: normal ones, bosses, and special ones for the rest
  int maxNormalMonsters = 0, boss = 0;
  float powerNormalMonsters = 1;  // times the run's power; also the floor's share of the rewards
  int items = 0, temples = 0, heals = 0, bags = 0, goblins = 0;
  std::vector<RewardData> poolRewards;  // the chest gives one of them
  FIELDS(floorIndex, type, monsters, maxNormalMonsters, boss, powerNormalMonsters, items, temples, heals, bags, goblins,
         poolRewards)
};

// A tier of the monthly pass.
struct MazeBattlePassData {
  std::vector<RewardData> GetFreeRewards() const;
  std::vector<RewardData> GetPaidRewards() const;

  int level = 0;
  int points = 0;  // to be held, not spent
  int freeTokens = 0, paidTokens = 0, paidGems = 0;
  std::vector<RewardData> freeRewards, paidRewards;
  FIELDS(level, points, freeTokens, freeRewards, paidTokens, paidGems, paidRewards)
};

struct ModeMazeData {
  static constexpr const char* kFile = "tables/maze";
  static constexpr int kColumns = 5, TOTAL_BLOCKS = 30, DURATION_DAY = 2, ITEM_STORAGE_CAPACITY = 3;
  static constexpr int BATTLE_PASS_PREMIUM_POINT = 30, RESURRECTION_POTION_MAX_STORED = 10;
  static constexpr float RESURRECTION_POTION_BUFF_RATE = 0.05f;
  static inline bool isOpen = false;                                        // the server says so
  static inline const DateCycle cycle{DateTime(2021, 5, 2), DURATION_DAY};  // one run each

  const MazeFloorData* GetFloorData(int index) const;  // or none, as the next
  const MazeBlockDetail* GetBlockDetail(MazeBlockType type) const;
  float GetValue(MazeBlockType type, std::size_t index = 0) const;  // throws for one that the table lacks

  float GetRateRewards(MazeBlockType blockType, int floorIndex) const;  // a kill's share of the rewards below
  static StatsModifiers GetPotionModifiers(int used);

  int maxEnemyPower = 900000;
  std::vector<MazeBlockDetail> blocks;
  std::vector<MazeFloorData> floors;
  float goldRewardByMonsters = 15, expRewardByMonsters = 15;  // hours of idle income
  int tokenRewardByMonsters = 520;
  std::vector<RewardData> battlePassBasicRewards, battlePassUpgradeRewards, battlePassPremiumRewards;
  std::vector<MazeBattlePassData> battlePasses;
  FIELDS(maxEnemyPower, blocks, floors, goldRewardByMonsters, expRewardByMonsters, tokenRewardByMonsters,
         battlePassBasicRewards, battlePassUpgradeRewards, battlePassPremiumRewards, battlePasses)
};
