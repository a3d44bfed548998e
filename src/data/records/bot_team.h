// Enemy teams for dungeon and maze, made to a wanted strength.
#pragma once
#include "data/modes/player_arena_data.h"

// Six random heroes, raised step by step until the team has that power. They begin below the levels of the player's
// best team, and at the grade of its least evolved hero or, if wished, one lower.
TeamDataTB CreateRandomTeamTB(float power, bool decreaseMinQuantity, bool isSrHeroOnly);

TeamDataTB GetTeamDataTB(const std::vector<TurnBasedHeroData>& heroes);
