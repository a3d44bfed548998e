// The way into a turn-based battle: over the screen on which the player chooses his six heroes.
//   OpenPrepareBattleTB(GameMode::TOWER, floor.GetTeam());
#pragma once
#include "data/records/user_challenge_data.h"
#include "data/reward.h"
#include "engine/objects/component.h"

// What a mode asks between the tap and the battle: a price, a word with the server. It calls `begin`, at once or later,
// to keep the line-up and go; if it doesn't, the player stays on the screen.
using BattleStartTB = std::function<void(const SavedTeamTB& team, Action begin)>;

using BattlePrice = std::function<RewardData()>;  // what the battle would cost now; `start` takes it

// The guild's boss needs no team B. Against a player, DynamicValue's userNameOpponent is his name.
void OpenPrepareBattleTB(GameMode mode, TeamDataTB teamB, BattleStartTB start = nullptr, BattlePrice price = nullptr);
