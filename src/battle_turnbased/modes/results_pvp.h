// The screens after a battle against another player.
#pragma once
#include "data/rules/arena_match.h"

void ShowArenaResult(const ArenaMatch& match, const std::vector<RewardData>& rewards);  // which were paid already
void ShowSparResult(bool isWin);
