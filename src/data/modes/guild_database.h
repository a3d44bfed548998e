// The rules and rewards of guilds: GameData::staticData.guildDatabase, from content/tables/guild_database.json. Their
// shop is one of the token shops.
#pragma once
#include "core/ids/units.h"
#include "data/reward.h"

struct GuildRewardData {
  std::vector<RewardData> GetRewards() const;  // the guild tokens first

  int tokens = 0;
  std::vector<RewardData> rewards;
  FIELDS(tokens, rewards)
};

struct GuildCheckinRewardData : GuildRewardData {
  int countMembers = 0;  // who checked in yesterday, at least
  FIELDS_OF(GuildRewardData, countMembers)
};

struct GuildBossPowerMilestone : GuildRewardData {  // a step of the boss's rage in one battle
  int takenDamage = 0;
  float atkBonus = 0;
  std::string icBagReward;
  FIELDS_OF(GuildRewardData, takenDamage, atkBonus, icBagReward)
};

struct GuildBossRewardMilestone : GuildRewardData {  // a bag for all who fought today
  int tokenRequire = 0;                              // the guild's orbs of the day
  std::string icBag;
  FIELDS_OF(GuildRewardData, tokenRequire, icBag)
};

struct GuildDatabase {
  static constexpr const char* kFile = "tables/guild_database";
  static constexpr int MAX_MEMBERS = 30;
  static constexpr int LEVEL_CREATE_GUILD = 50, VIP_CREATE_GUILD = 3, GEM_CREATE_GUILD = 500;
  static constexpr int DAILY_FREE_BOSS_ATTEMPTS = 2, DAILY_MAX_BOSS_ATTEMPTS = 3, GEM_COST_EXTRA_BOSS_ATTEMPTS = 500;
  static constexpr int EXP_CHECK_IN = 10;
  // Why the server refuses.
  static constexpr char ERROR_MESSAGE_GUILD_NAME_EXIST[] = "guild's name exists";
  static constexpr char ERROR_MESSAGE_USER_IN_OTHER_GUILD[] = "user already exists in other guild";
  static constexpr char ERROR_MESSAGE_GUILD_FULL[] = "guild was full member";

  int MaxLevel() const { return std::max(1, int(expLevels.size())); }
  int GetGuildLevelByExp(int exp) const;
  float GetGuildLevelProgressByExp(int exp) const;  // 0 to 1
  int GetRandomLogoId() const;
  const std::string& GetGuildLogo(int logoId) const;
  const GuildCheckinRewardData* GetCheckinRewardData(int countMembers) const;  // none for too few

  // ---- the boss, by the damage that he has taken in one battle
  static FactionType GetTodayFaction();
  static std::string GetTodayBossPuppet();
  int GetBossRageCount(float curDamage) const { return std::max(0, LastReached(curDamage)); }
  const GuildBossPowerMilestone* GetNextLevelBossPowerData(float curDamage) const;  // the last one stays the next
  float GetCurDamageBossProgress(float curDamage) const;                            // towards that one, 0 to 1
  std::vector<RewardData> GetGuildBossRewards(float curDamage) const;

  std::string defaultLogo;
  std::vector<std::string> logos;  // sprites
  // All of these ascend.
  std::vector<int> expLevels;  // at which each level begins, from level 1 on
  std::vector<GuildCheckinRewardData> checkinRewards;
  std::vector<GuildBossPowerMilestone> bossPowerData;  // the first is how he begins
  std::vector<GuildBossRewardMilestone> rewardMilestones;
  FIELDS(defaultLogo, logos, expLevels, checkinRewards, bossPowerData, rewardMilestones)

private:
  int LastReached(float damage) const;  // -1: none
};
