// All that the local game server keeps.
#pragma once
#include "data/goods/giftcode_data.h"
#include "data/modes/guild_info.h"
#include "data/modes/player_arena_data.h"
#include "data/modes/world_boss_data.h"

struct ServerAccount {
  std::string id, socialId;
  bool isBlocked = false;
  std::string save;  // the player's whole progress, as his game sent it last
  std::vector<std::string> usedGiftcodes;
  FIELDS(id, socialId, isBlocked, save, usedGiftcodes)

  GuildMemberProfile Profile() const;  // what the save says about him
  bool operator==(const ServerAccount&) const = default;
};

struct ServerArenaPlayer : PlayerArenaData {
  Dictionary<ArenaRecordData> records;  // his latest battles, by their time
  FIELDS_OF(PlayerArenaData, records)
  bool operator==(const ServerArenaPlayer&) const = default;
};

struct ServerGuild : GuildInfo {
  std::vector<MemberCheckInData> checkIns;  // of today and yesterday
  DateTime lastBossToken;                   // they are counted by day
  FIELDS_OF(GuildInfo, checkIns, lastBossToken)
  bool operator==(const ServerGuild&) const = default;
};

// Who competes in one league for one season, by id.
using ServerArena = Dictionary<ServerArenaPlayer>;
using ServerBossRanking = Dictionary<PlayerWorldBossData>;

struct ServerData {
  Dictionary<ServerAccount> accounts;
  Dictionary<ServerArena> arenas;              // by season and league: "109-260508062025/league-12"
  Dictionary<ServerBossRanking> bossRankings;  // the same
  std::vector<ServerGuild> guilds;
  std::vector<GiftcodeData> giftcodes;
  std::string remoteConfig;  // an operator's, in the place of MakeRemoteConfig
  FIELDS(accounts, arenas, bossRankings, guilds, giftcodes, remoteConfig)
};

void LeaveGuilds(ServerData& data, const std::string& playerId);  // and take back all wishes to join one
void ForgetPlayer(ServerData& data, std::string playerId);

// ---- who and what is there from the beginning, so that nobody plays alone
ServerArena MakeArena(const std::string& season, const std::string& league);
ServerBossRanking MakeBossRanking(const std::string& season, const std::string& league);
std::vector<ServerGuild> MakeGuilds(DateTime now);
std::vector<GiftcodeData> MakeGiftcodes(DateTime now);
