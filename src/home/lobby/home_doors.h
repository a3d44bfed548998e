// Buttons of the home screen that lead to other screens. In layouts:
//   { "name": "btDamageInfo", "use": "cells/labelled_button", "HomeDoor": { "screen": "ui_damage_info" } }
#pragma once
#include <string>

struct Door {
  std::string screen;   // its key; none: that part of the game is still to come
  int unlockStage = 0;  // of the campaign; before it a tap tells when it opens
};

// Opens the screen, or tells the player why not.
void OpenDoor(const Door& door);

// Some challenges need the server's clock and settings, and a game of today. False: the player was told what is
// missing.
bool CheckOnlinePlay();
