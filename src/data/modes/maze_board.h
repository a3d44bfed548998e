// The tiles of a maze floor and what the player found there, as they are stored.
#pragma once
#include "core/ids/maze.h"
#include "data/modes/dungeon_bot_data.h"
#include "data/relics/relic_battle_data.h"
#include "data/reward.h"

struct MazeMonsterData {
  MazeMonsterData() = default;
  MazeMonsterData(int index, MazeBlockType type, const TeamDataTB& teamData);

  std::vector<DungeonBotData> GetListHeroes() const;  // by slot
  TeamDataTB GetLivingTeam() const;
  float GetMeanHp() const;  // the dead count as 0

  int index = 0;  // of the tile
  MazeBlockType type = MazeBlockType::None;
  int blockOpened = 0;  // tiles opened since the last use of the ability
  bool isFreeze = false;
  int shamanBuffs = 0, ghoulBuffs = 0;
  OrderedMap<int, DungeonBotData> heroes;  // by slot
  FIELDS(index, type, blockOpened, isFreeze, shamanBuffs, ghoulBuffs, heroes)
};

struct MazeBlockData {
  bool IsMonster() const { return type >= MazeBlockType::NormalMonsters && type <= MazeBlockType::Boss; }
  bool IsUtility() const { return type >= MazeBlockType::Temple && type <= MazeBlockType::BagRewards; }
  bool IsItem() const { return type >= MazeBlockType::Bomb && type <= MazeBlockType::EyeStaff; }
  bool IsPath() const { return state != MazeBlockState::Unrevealed && !IsRevealedMonster(); }
  bool IsRevealedMonster() const { return IsMonster() && state == MazeBlockState::Revealed; }
  bool HasUnfrozenTeam() const { return monsters && !monsters->isFreeze; }
  bool OffersRelic() const { return IsMonster() && state == MazeBlockState::Completed && !isPickedRelic; }
  bool IsMonsterKilled() const;  // no bot of its team has HP left

  std::vector<RewardData> GetCompleteRewards() const;  // of a won fight on the run's floor

  int index = 0;  // row x 5 + column
  MazeBlockType type = MazeBlockType::None;
  MazeBlockState state = MazeBlockState::Unrevealed;
  std::optional<MazeMonsterData> monsters;            // made when they are first met
  std::optional<std::vector<RelicModelData>> relics;  // offered after the fight
  bool isPickedRelic = false;
  FIELDS(index, type, state, monsters, relics, isPickedRelic)
};

using MazeBoard = OrderedMap<int, MazeBlockData>;  // by index
