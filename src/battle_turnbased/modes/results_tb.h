// The screens at the end of a fight in dungeon, tower or maze, or against the guild's boss. They come half a second
// after the last blow, and lead back to where the fight was chosen.
#pragma once
#include "data/reward.h"

void ShowVictoryTB(const std::vector<RewardData>& rewards);  // which were paid already
void ShowDefeatTB();
void ShowResultGuildBoss(float totalDamage, int orbs, const std::vector<RewardData>& rewards);
