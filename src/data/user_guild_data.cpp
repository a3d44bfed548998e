/*
 * Tracks what the player did in the guild today, until RefreshNewDay clears it.
 */
#include "data/user_guild_data.h"

#include <algorithm>

void UserGuildData::CheckInToday() {
  isCheckedIn = true;
  isDataChanged = true;
}

void UserGuildData::ClaimBossReward(int index) {
  // An index that is already listed changes nothing, so each reward is noted once a day.
  if (std::count(claimedRewardBoss.begin(), claimedRewardBoss.end(), index) > 0) return;
  claimedRewardBoss.push_back(index);
  isDataChanged = true;
}

void UserGuildData::PlayGuildBoss() {
  ++countPlayedBoss;
  isDataChanged = true;
}

void UserGuildData::RefreshNewDay() {
  isCheckedIn = false;
  countPlayedBoss = 0;
  claimedRewardBoss.clear();
  isDataChanged = true;
}
