#include "server_guild.h"

#include <algorithm>

#include "accounts.h"
#include "data/modes/guild_database.h"
#include "engine/base/json_text.h"
#include "made_up_players.h"
#include "server_limits.h"

namespace {
const std::string kGuildIdStart = "guild-of-the-fell-";  // an id is longer than any name

using Comers = std::vector<std::tuple<std::string, DateTime>>;  // who has come when

std::vector<GuildMemberInfo> WithProfiles(ServerDatabase& db, const Comers& comers, DateTime now) {
  std::vector<GuildMemberInfo> players;
  players.reserve(comers.size());
  for (const auto& [id, time] : comers) {
    GuildMemberProfile profile = ProfileOf(db, id, now);
    if (MadeUpPlayer::Find(id)) profile.lastDayLogin = std::max(profile.lastDayLogin, time.StartOfDay());
    players.push_back({id, std::move(profile)});
  }
  return players;
}
}  // namespace

std::optional<ServerGuild> ServerGuild::Of(ServerDatabase& db, const std::string& playerId) {
  const auto number = db.One<std::int64_t>("SELECT guild FROM members WHERE playerId = ?1", playerId);
  return number ? std::optional(ServerGuild(db, *number)) : std::nullopt;
}

std::optional<ServerGuild> ServerGuild::WithId(ServerDatabase& db, const std::string& id) {
  if (!id.starts_with(kGuildIdStart)) return std::nullopt;
  const auto number =
      db.One<std::int64_t>("SELECT number FROM guilds WHERE number = ?1", id.substr(kGuildIdStart.size()));
  return number ? std::optional(ServerGuild(db, *number)) : std::nullopt;
}

ServerGuild ServerGuild::Found(ServerDatabase& db, const GuildInfo& guild) {
  constexpr std::size_t kShortestSearch = 3;
  Require(!db.Has("SELECT 1 FROM guilds WHERE name = ?1", guild.name), GuildDatabase::ERROR_MESSAGE_GUILD_NAME_EXIST);
  const ServerGuild founded(
      db, *db.One<std::int64_t>(
              "INSERT INTO guilds (name, createdAt, logoId, leaderId, isAutoAccept, description, notice, exp) "
              "VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8) RETURNING number",
              guild.name, guild.createdAt, guild.logoId, guild.leaderId, guild.isAutoAccept, guild.description,
              guild.notice, guild.exp));
  for (std::size_t start = 0; start + kShortestSearch <= guild.name.size(); ++start)
    db.Run("INSERT INTO guildNameEnds VALUES (?1, ?2)", founded.number, guild.name.substr(start));
  founded.Join(guild.leaderId, guild.createdAt);
  return founded;
}

// ---- what is shown
std::string ServerGuild::Id() const { return kGuildIdStart + std::to_string(number); }

GuildInfo ServerGuild::Head() const {
  GuildInfo guild{.id = Id()};
  std::tie(guild.name, guild.createdAt, guild.logoId, guild.leaderId, guild.isAutoAccept, guild.description,
           guild.exp) =
      db.One<std::tuple<std::string, DateTime, int, std::string, bool, std::string, int>>(
            "SELECT name, createdAt, logoId, leaderId, isAutoAccept, description, exp FROM guilds WHERE number = ?1",
            number)
          .value();
  return guild;
}

GuildInfo ServerGuild::ForOutsiders(DateTime now) const {
  GuildInfo guild = Head();
  guild.members = WithProfiles(db,
                               db.All<std::tuple<std::string, DateTime>>(
                                   "SELECT playerId, joined FROM members WHERE guild = ?1 ORDER BY rowid", number),
                               now);
  return guild;
}

GuildInfo ServerGuild::ForMembers(DateTime now) const {
  GuildInfo guild = ForOutsiders(now);
  std::tie(guild.notice, guild.buffs) =
      db.One<std::tuple<std::string, std::string>>("SELECT notice, buffs FROM guilds WHERE number = ?1", number)
          .value();
  guild.log = Log();
  guild.dailyBossToken = Orbs(now);
  guild.pendingRequests =
      WithProfiles(db,
                   db.All<std::tuple<std::string, DateTime>>(
                       "SELECT playerId, time FROM applications WHERE guild = ?1 ORDER BY time", number),
                   now);
  return guild;
}

std::string ServerGuild::LeaderId() const {
  return db.One<std::string>("SELECT leaderId FROM guilds WHERE number = ?1", number).value();
}
std::vector<std::string> ServerGuild::MemberIds() const {
  return db.All<std::string>("SELECT playerId FROM members WHERE guild = ?1 ORDER BY rowid", number);
}
std::vector<std::string> ServerGuild::ApplicantIds() const {
  return db.All<std::string>("SELECT playerId FROM applications WHERE guild = ?1 ORDER BY time", number);
}
bool ServerGuild::IsFull() const {
  return db.One<int>("SELECT count(*) FROM members WHERE guild = ?1", number) >= GuildDatabase::MAX_MEMBERS;
}

// ---- coming and going
void ServerGuild::Apply(const std::string& playerId, DateTime time) const {
  constexpr int kMostOfOne = 10, kMostForOne = 30;  // the oldest make room
  db.Run("INSERT OR IGNORE INTO applications VALUES (?1, ?2, ?3)", number, playerId, time);
  db.Run(
      "DELETE FROM applications WHERE rowid IN "
      "(SELECT rowid FROM applications WHERE playerId = ?1 ORDER BY rowid DESC LIMIT -1 OFFSET ?2)",
      playerId, kMostOfOne);
  db.Run(
      "DELETE FROM applications WHERE rowid IN "
      "(SELECT rowid FROM applications WHERE guild = ?1 ORDER BY rowid DESC LIMIT -1 OFFSET ?2)",
      number, kMostForOne);
}

void ServerGuild::Join(const std::string& playerId, DateTime time) const {
  Require(!Of(db, playerId), GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD);
  Require(!IsFull(), GuildDatabase::ERROR_MESSAGE_GUILD_FULL);
  db.Run("DELETE FROM applications WHERE playerId = ?1", playerId);
  db.Run("INSERT INTO members VALUES (?1, ?2, ?3)", playerId, number, time);
}

void ServerGuild::Remove(const std::string& playerId) const {
  db.Run("DELETE FROM members WHERE playerId = ?1 AND guild = ?2", playerId, number);
  if (LeaderId() != playerId) return;
  for (const std::string& id : MemberIds())
    if (!MadeUpPlayer::Find(id)) return db.Run("UPDATE guilds SET leaderId = ?2 WHERE number = ?1", number, id);
  Disband();
}

void ServerGuild::Disband() const {
  db.Run("DELETE FROM messages WHERE room = ?1", number);
  db.Run("DELETE FROM caughtUp WHERE owner = ?1", Id());
  db.Run("DELETE FROM guilds WHERE number = ?1", number);
}

// ---- every day
bool ServerGuild::CheckIn(const std::string& playerId, DateTime time) const {
  const DateTime day = time.StartOfDay();
  db.Run("DELETE FROM checkIns WHERE guild = ?1 AND day < ?2", number, day.AddDays(-1));
  return db.Has("INSERT OR IGNORE INTO checkIns VALUES (?1, ?2, ?3, ?4) RETURNING 1", number, day, playerId, time);
}

void ServerGuild::AddExp(int exp) const {
  db.Run("UPDATE guilds SET exp = min(exp + ?2, 1000000000) WHERE number = ?1", number, exp);
}

void ServerGuild::AddOrbs(int orbs, DateTime time) const {
  db.Run("UPDATE guilds SET orbs = iif(dayOfOrbs = ?3, orbs, 0) + ?2, dayOfOrbs = ?3 WHERE number = ?1", number, orbs,
         time.StartOfDay());
}

int ServerGuild::Orbs(DateTime day) const {
  return db.One<int>("SELECT orbs FROM guilds WHERE number = ?1 AND dayOfOrbs = ?2", number, day.StartOfDay())
      .value_or(0);
}

std::string ServerGuild::Log() const {
  return db.One<std::string>("SELECT log FROM guilds WHERE number = ?1", number).value();
}

void ServerGuild::AddToLog(std::vector<GuildLog> entries) const {
  if (entries.empty()) return;
  for (GuildLog& entry : FromText<std::vector<GuildLog>>(Log())) entries.push_back(std::move(entry));
  std::stable_sort(entries.begin(), entries.end(),
                   [](const GuildLog& one, const GuildLog& other) { return one.time > other.time; });
  entries.resize(std::min(entries.size(), GuildLog::kMostEntries));
  db.Run("UPDATE guilds SET log = ?2 WHERE number = ?1", number, ToText(entries));
}
