// The copy of the save that the game server keeps for a player who is logged in.
#pragma once
#include <functional>

struct ServerCopy {
  // Sends one: at most once a day, and `intervalBackup` seconds after the last one at the earliest; forced: now.
  // Nothing is answered while another copy is on its way.
  static void SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer = {});
};
