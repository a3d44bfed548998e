// One guild's rows, and what happens to them whoever does it: a player or a made-up one.
#pragma once
#include "data/modes/guild_info.h"
#include "server_database.h"

class ServerGuild {
public:
  ServerGuild(ServerDatabase& db, std::int64_t number) : db(db), number(number) {}
  static std::optional<ServerGuild> Of(ServerDatabase& db, const std::string& playerId);
  static std::optional<ServerGuild> WithId(ServerDatabase& db, const std::string& id);
  static ServerGuild Found(ServerDatabase& db, const GuildInfo& guild);  // with its leader as the first member

  std::string Id() const;
  GuildInfo Head() const;                      // what a list of guilds shows
  GuildInfo ForOutsiders(DateTime now) const;  // also the members
  GuildInfo ForMembers(DateTime now) const;    // all
  std::string LeaderId() const;
  std::vector<std::string> MemberIds() const;  // in the order in which they came
  std::vector<std::string> ApplicantIds() const;
  bool IsFull() const;

  void Apply(const std::string& playerId, DateTime time) const;
  void Join(const std::string& playerId, DateTime time) const;  // takes back all his applications
  // A leader is followed by the oldest member who is not made up, or ends it.
  void Remove(const std::string& playerId) const;
  void Disband() const;

  bool CheckIn(const std::string& playerId, DateTime time) const;  // false: he has that day
  void AddExp(int exp) const;
  void AddOrbs(int orbs, DateTime time) const;  // they count for that day
  int Orbs(DateTime day) const;
  std::string Log() const;
  void AddToLog(std::vector<GuildLog> entries) const;

  ServerDatabase& db;
  const std::int64_t number;
};
