// The way into a battle in real time: over the screen on which the team is chosen, as soon as there is a choice.
#pragma once
#include "core/ids/game_mode.h"
#include "data/reward.h"

void PrepareBattle(GameMode mode);  // in the campaign of the stage that DynamicValue names
RewardData PriceOf(GameMode mode);  // of the next battle
void CountBattle(GameMode mode);    // it begins now, is one of today's, and is paid
