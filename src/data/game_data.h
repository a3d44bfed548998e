// Where the game's tables and the player's records are found:
//   User().profile.exp                                         with data/user_data.h
//   GameData::staticData.items->GetData(ItemType::GOLD)        with the table's own header
#pragma once
#include "data/static_game_data.h"

struct GameData {
  static class UserData userData;
  static constexpr StaticGameData staticData{};

  static inline float intervalBackup = 600;  // least seconds between two copies of the save; the server may change it
};
