#include "data/records/user_guild_data.h"

void UserGuildData::CheckInToday(const std::string& guild) {
  if (!guild.empty()) guildName = guild;
  isCheckedIn = true;
  isDataChanged = true;
}

void UserGuildData::ClaimBossReward(int index) { AddOnce(claimedRewardBoss, index); }

void UserGuildData::PlayGuildBoss() {
  ++countPlayedBoss;
  isDataChanged = true;
}

void UserGuildData::SetUnpaid(const std::string& guild) {
  unpaidGuild = guild;
  isDataChanged = true;
}

void UserGuildData::RefreshNewDay() {
  isCheckedIn = false;
  countPlayedBoss = 0;
  claimedRewardBoss.clear();
  isDataChanged = true;
}
