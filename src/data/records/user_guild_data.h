// What the player did for the guild today.
#pragma once
#include "core/text_or_null.h"
#include "data/records/base_user_data.h"
#include "engine/base/type_rules.h"

class UserGuildData : public BaseUserData {
public:
  TextOrNull guildName;  // at the last check-in
  bool isCheckedIn = false;
  int countPlayedBoss = 0;
  std::vector<int> claimedRewardBoss;  // milestones by index
  std::string unpaidGuild;             // names, apart by spaces, that he has asked to found: one is due when it exists
  FIELDS(guildName, isCheckedIn, countPlayedBoss, claimedRewardBoss, unpaidGuild)

  void CheckInToday(const std::string& guild);  // without a name, the last one stays
  void ClaimBossReward(int index);
  void PlayGuildBoss();
  void AskToFound(const std::string& guild);
  bool HasAskedToFound(const std::string& guild) const;
  void EndFounding();
  void RefreshNewDay() override;
};
