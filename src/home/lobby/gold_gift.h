// Gold that a lesson brings. It is the player's at once, but comes into sight when the lesson speaks of it.
#pragma once
#include "core/this_run.h"

struct GoldGift {
  int quantity = 0;
  bool isSeen = false;
};
int GetGoldToCome();  // the header doesn't count it yet
