// The way into a battle in real time: over the screen on which the team is chosen, as soon as there is a choice.
#pragma once
#include "core/ids/game_mode.h"

void PrepareBattle(GameMode mode);  // in the campaign of the stage that DynamicValue names
void CountBattle(GameMode mode);    // it begins now, and is one of today's
