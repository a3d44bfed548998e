// What players call a kind of battle: "Boss Hunting". The campaign's battles are named after their stages.
#pragma once
#include <string>

#include "core/ids/game_mode.h"

std::string GetModeName(GameMode mode);  // empty for the campaign
