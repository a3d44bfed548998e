// The copy of the save that the game server keeps for a player who is logged in.
#pragma once
#include <functional>

// For what was paid for, and for what the game server gives only once: saves now, on this phone and, for a linked
// player, in the server's copy. One that doesn't arrive is sent again at home, also after a restart.
void SaveHereAndOnServer();

struct ServerCopy {
  static bool IsSaveOfAccount();  // this save is that of who is logged in

  // Sends one: at most once a day, and `intervalBackup` seconds after the last one at the earliest; forced: now.
  // While another copy is on its way, one that is answered for waits until that has ended.
  static void SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer = {});
};
