// The kinds of battle, and what the challenge menu offers.
#pragma once
#include "engine/base/enums.h"

ENUM(GameMode,
     // real-time battles, scene "Game"
     CAMPAIGN = 0, BOSS, IDLE, FARM_GOLD, TRIAL, WORLD_BOSS,
     // turn-based battles, scene "GameTB"
     ARENA = 20, SPAR, DUNGEON, GUILD_BOSS, TOWER, MAZE)

ENUM(ChallengeType, NONE, GOLD_FARMING, BOSS_HUNTING, WORLD_BOSS, ARENA, DUNGEON, TOWER, MAZE)
