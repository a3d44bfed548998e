// The tiles of a maze floor and what the player found there, as they are stored.
#pragma once
#include "core/ids/maze.h"
#include "data/modes/dungeon_bot_data.h"

struct RelicModelData {
  int id = 0, level = 0;
  FIELDS(id, level)
};

// The relics of one run. A relic that was picked again, at a higher level, is there twice.
struct RelicBattleData {
  OrderedMap<int, std::vector<RelicModelData>> acquiredRelics;  // by relic id
  FIELDS(acquiredRelics)
};

struct MazeMonsterData {
  int index = 0;  // of the tile
  MazeBlockType type = MazeBlockType::None;
  int blockOpened = 0;  // tiles opened since the last use of the ability
  bool isFreeze = false;
  int shamanBuffs = 0, ghoulBuffs = 0;
  OrderedMap<int, DungeonBotData> heroes;  // by slot
  FIELDS(index, type, blockOpened, isFreeze, shamanBuffs, ghoulBuffs, heroes)
};

struct MazeBlockData {
  int index = 0;  // row x 5 + column
  MazeBlockType type = MazeBlockType::None;
  MazeBlockState state = MazeBlockState::Unrevealed;
  std::optional<MazeMonsterData> monsters;            // made when they are first met
  std::optional<std::vector<RelicModelData>> relics;  // offered after the fight
  bool isPickedRelic = false;
  FIELDS(index, type, state, monsters, relics, isPickedRelic)
};
