// Where the player is.
#pragma once
#include "engine/objects/model.h"

// What comes meanwhile from a server or the store waits: over a battle nothing opens that he hasn't asked for there.
inline bool IsInBattle() { return SceneName() == "Game" || SceneName() == "GameTB"; }
