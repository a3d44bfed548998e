// A daily challenge that the phone has ended, with all of the game. It is settled once the player is home again.
#pragma once
#include "data/reward.h"

// Pays what its end would have paid, and its score counts. One that had earned nothing yet has not taken place: its
// entry or its ticket comes back. Returns what he has received; nothing when no run was cut short.
std::vector<RewardData> SettleUnfinishedRun();
