// Guilds on the game server. The player's own one is PlayerGuild::Get(); who reads it anew, finds it there.
#pragma once
#include "data/modes/guild_info.h"
#include "startup/net/db_default.h"

class DBGuild : public DBDefault {
public:
  using DBDefault::DBDefault;

  // ---- finding one
  using Guilds = std::vector<GuildInfo>;
  void SearchGuildByName(const std::string& name, DataCallback<Guilds> done);
  void SearchGuildById(const std::string& guildId, DataCallback<std::optional<GuildInfo>> done);
  void SearchRandomGuilds(DataCallback<Guilds> done);
  void GetTopGuild(DataCallback<Guilds> done);

  // ---- joining and leaving. A refusal's message is one of GuildDatabase's, or another one
  void CreateGuild(const std::string& name, int logoId, const std::string& description, bool isAutoAccept,
                   const std::string& notice, MessageCallback done);
  void RequestJoinGuild(const std::string& guildId, MessageCallback done);
  void LeaveGuild(DoneCallback done);

  // ---- the player's own guild
  void GetUserGuild(DoneCallback done);
  void GetLog(DataCallback<std::vector<GuildLog>> done);
  void UpdateLog(const std::vector<GuildLog>& logs, DoneCallback done);
  void IncreaseGuildExp(int exp, std::int64_t id = 0);  // that of a check-in has its day: it counts once
  void GetDailyToken(DoneCallback done);
  void IncreaseGuildToken(int tokens);
  void SignInToday(DoneCallback done);
  void GetListMemberSignedIn(bool isToday, DataCallback<std::vector<MemberCheckInData>> done);
  void GetNumberMemberSignedIn(bool isToday, AnswerCallback done);  // not used yet

  // ---- for its leader
  void ResponseJoinGuild(const std::string& userId, bool isAccept, MessageCallback done);
  void DeclineAllRequests(DoneCallback done);
  void ChangeLeader(const std::string& leaderId, DoneCallback done);
  void KickMember(const std::string& userId, DoneCallback done);
  void DisbandGuild(DoneCallback done);
  void UpdateBuffs(const std::string& buffs, DoneCallback done);  // not used yet
  void UpdateLogo(int logoId, DoneCallback done);
  void UpdateNotice(const std::string& notice, DoneCallback done);
  void UpdateDescription(const std::string& description, DoneCallback done);
  void UpdateAutoAccept(bool isAutoAccept, DoneCallback done);
};
