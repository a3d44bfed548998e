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

// An earlier one may still be on its way, or founded without a word.
void UserGuildData::AskToFound(const std::string& guild) {
  if (!HasAskedToFound(guild)) unpaidGuild += (unpaidGuild.empty() ? "" : " ") + guild;
  isDataChanged = true;
}

bool UserGuildData::HasAskedToFound(const std::string& guild) const {
  return (" " + unpaidGuild + " ").find(" " + guild + " ") != std::string::npos;
}

void UserGuildData::EndFounding() {
  unpaidGuild.clear();
  isDataChanged = true;
}

void UserGuildData::RefreshNewDay() {
  isCheckedIn = false;
  countPlayedBoss = 0;
  claimedRewardBoss.clear();
  isDataChanged = true;
}
