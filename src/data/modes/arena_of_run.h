// The player's arena profile as the server told it last, and the battle that he begins there.
#pragma once
#include "core/this_run.h"
#include "data/modes/player_arena_data.h"

struct ArenaOfRun {
  std::string lastArenaMatchWeekRange;
  std::optional<PlayerArenaData> localPlayerArenaData;
  PlayerArenaData opponentArenaData;
  std::int64_t revengeBattleTime = 0;  // of the arena record that is being revenged
};
