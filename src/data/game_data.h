// Where the game's tables and the player's records are found:
//   GameData::userData.profile.exp                             with data/user_data.h
//   GameData::staticData.items->GetData(ItemType::GOLD)        with the table's own header
#pragma once
#include <functional>

#include "data/static_game_data.h"

struct GameData {
  static class UserData userData;
  static constexpr StaticGameData staticData{};

  // Sends a copy of the save to the game server: at most once a day, and `intervalBackup` seconds after the last one at
  // the earliest; forced: now. Nothing is answered while another copy is on its way.
  static void SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer = {});
  static inline float intervalBackup = 600;  // the server may change it

  // Another player's profile, from the game server or from the last two minutes. None when it can't be had.
  static void GetArenaDataById(const std::string& id, std::function<void(const struct PlayerArenaData*)> answer);
};
