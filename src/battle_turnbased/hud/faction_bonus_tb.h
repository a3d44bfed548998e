// What a team gains in turn-based battles from its heroes' factions, and what others would.
#pragma once
#include "data/units/team_data.h"

void ShowFactionBonusTB(const TeamDataTB& team);
