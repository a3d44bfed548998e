// What players ask about guilds. The game compares the texts of three refusals.
#include <algorithm>
#include <limits>

#include "accounts.h"
#include "core/player_names.h"
#include "data/modes/guild_database.h"
#include "engine/base/random.h"
#include "made_up_deeds.h"
#include "server_call.h"
#include "server_guild.h"

namespace {
constexpr int kMostListed = 10, kMostGuildTextLetters = 300, kMostLogoId = 999;
constexpr int kMostOrbsOfBattle = 50;
constexpr int kMostBattles = GuildDatabase::DAILY_MAX_BOSS_ATTEMPTS + 1;  // one may have begun yesterday

std::optional<ServerGuild> CallersGuild(ServerCall& call) {
  CatchUpWithApplications(call);
  std::optional<ServerGuild> guild = ServerGuild::Of(call.db, call.player);
  if (guild) CatchUpWithGuild(*guild, call.now);
  return guild;
}
ServerGuild OwnGuild(ServerCall& call) {
  const std::optional<ServerGuild> guild = CallersGuild(call);
  Require(guild.has_value(), "not in a guild");
  return *guild;
}
ServerGuild LedGuild(ServerCall& call) {
  const ServerGuild guild = OwnGuild(call);
  Require(guild.LeaderId() == call.player, "only the leader may do this");
  return guild;
}

std::string GuildText(const ServerCall& call, const char* name) {
  std::string text = call.Form(name);
  RequireText(name, text, kMostGuildTextLetters);
  return text;
}

// ---- finding one
// As its members find it, so that its level is the same inside. Of those who want to join it tells only the caller.
GuildInfo GuildForOutsider(ServerCall& call, const ServerGuild& guild) {
  CatchUpWithGuild(guild, call.now);
  GuildInfo shown = guild.ForOutsiders(call.now);
  const std::vector<std::string> applicants = guild.ApplicantIds();
  if (std::ranges::count(applicants, call.player) > 0) shown.pendingRequests.push_back({.id = call.player});
  return shown;
}

std::string ShowGuild(ServerCall& call) {  // the one of that id, else the player's own
  const std::string id = call.Query("guild_id");
  if (id.empty()) {
    const std::optional<ServerGuild> own = CallersGuild(call);
    return own ? ToText(own->ForMembers(call.now)) : "";
  }
  FoundFirstGuilds(call);
  const std::optional<ServerGuild> guild = ServerGuild::WithId(call.db, id);
  return guild ? ToText(GuildForOutsider(call, *guild)) : "";
}

std::string ShowGuilds(ServerCall& call, const std::vector<std::int64_t>& numbers) {
  std::vector<GuildInfo> guilds;
  for (auto number = numbers.begin(); number != numbers.end() && guilds.size() < kMostListed; ++number)
    if (std::find(numbers.begin(), number, *number) == number)
      guilds.push_back(GuildForOutsider(call, ServerGuild(call.db, *number)));
  return ToText(guilds);
}

std::string SearchGuilds(ServerCall& call) {  // the one of that very name comes first
  FoundFirstGuilds(call);
  return ShowGuilds(
      call, call.db.All<std::int64_t>("SELECT number FROM guilds WHERE name = ?1 UNION ALL "
                                      "SELECT guild FROM guildNameEnds WHERE text >= ?1 AND text < ?1 || '~' LIMIT ?2",
                                      call.Query("q"), 2 * kMostListed));
}

std::string RecommendGuilds(ServerCall& call) {  // of some that follow each other, those with room
  constexpr int kLookedAt = 4 * kMostListed;
  FoundFirstGuilds(call);
  Random random(std::uint64_t(call.now.UnixMilliseconds()));
  const int start = random.Index(call.db.One<int>("SELECT max(number) + 1 FROM guilds").value());
  std::vector<std::int64_t> numbers = call.db.All<std::int64_t>(
      "SELECT number FROM guilds WHERE number >= ?1 UNION ALL SELECT number FROM guilds WHERE number < ?1 LIMIT ?2",
      start, kLookedAt);
  std::erase_if(numbers, [&](std::int64_t number) { return ServerGuild(call.db, number).IsFull(); });
  random.Shuffle(numbers);
  return ShowGuilds(call, numbers);
}

std::string ShowTopGuilds(ServerCall& call) {  // without their members, whom that list doesn't show
  constexpr int kMostOnTop = 20;
  FoundFirstGuilds(call);
  std::vector<GuildInfo> guilds;
  for (const std::int64_t number :
       call.db.All<std::int64_t>("SELECT number FROM guilds ORDER BY exp DESC LIMIT ?1", kMostOnTop)) {
    const ServerGuild guild(call.db, number);
    CatchUpWithGuild(guild, call.now);
    guilds.push_back(guild.Head());
  }
  return JsonObjectOf({{"guilds", ToText(guilds)}});
}

// ---- joining and leaving
void CreateGuild(ServerCall& call) {
  FoundFirstGuilds(call);
  Require(IsValidNickName(call.Form("name")), "a guild's name has 3 to 16 letters, digits, _ and -");
  Require(!CallersGuild(call), GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD);
  ServerGuild::Found(call.db, {.createdAt = call.now,
                               .name = call.Form("name"),
                               .logoId = int(call.FormNumber("logoId", 0, kMostLogoId)),
                               .leaderId = call.player,
                               .isAutoAccept = call.FormFlag("isAutoAccept"),
                               .description = GuildText(call, "description"),
                               .notice = GuildText(call, "notice")});
}

void AskToJoin(ServerCall& call) {
  FoundFirstGuilds(call);
  Require(!CallersGuild(call), GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD);
  const std::optional<ServerGuild> guild = ServerGuild::WithId(call.db, call.Form("guildId"));
  Require(guild.has_value(), "no such guild", 404);
  Require(!guild->IsFull(), GuildDatabase::ERROR_MESSAGE_GUILD_FULL);
  if (guild->Head().isAutoAccept)
    guild->Join(call.player, call.now);
  else
    guild->Apply(call.player, call.now);
}

// His game writes the log's other entries, but no longer may once he is out.
void LeaveGuild(ServerCall& call) {
  const ServerGuild guild = OwnGuild(call);
  guild.AddToLog({{call.now, ProfileOf(call.db, call.player, call.now).userName, int(GuildLogAction::Leave)}});
  guild.Remove(call.player);
}

// ---- for the leader
void AnswerApplication(ServerCall& call) {
  const ServerGuild guild = LedGuild(call);
  const std::string id = call.Form("userId");
  const bool hasApplied =
      call.db.Has("DELETE FROM applications WHERE guild = ?1 AND playerId = ?2 RETURNING 1", guild.number, id);
  if (!call.FormFlag("accept")) return;
  Require(!ServerGuild::Of(call.db, id), GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD);
  Require(hasApplied, "nobody asked");
  guild.Join(id, call.now);
}

std::string OtherMember(const ServerCall& call, const ServerGuild& guild, const char* field) {
  std::string id = call.Form(field);
  const std::optional<ServerGuild> his = ServerGuild::Of(call.db, id);
  Require(his && his->number == guild.number && id != call.player, "no other member");
  return id;
}

void ChangeLeader(ServerCall& call) {
  const ServerGuild guild = LedGuild(call);
  call.db.Run("UPDATE guilds SET leaderId = ?2 WHERE number = ?1", guild.number, OtherMember(call, guild, "leaderId"));
}

void KickMember(ServerCall& call) {
  const ServerGuild guild = LedGuild(call);
  guild.Remove(OtherMember(call, guild, "userId"));
}

void DeclineAll(ServerCall& call) { call.db.Run("DELETE FROM applications WHERE guild = ?1", LedGuild(call).number); }

void SetLogo(ServerCall& call) {
  call.db.Run("UPDATE guilds SET logoId = ?2 WHERE number = ?1", LedGuild(call).number,
              call.FormNumber("logoId", 0, kMostLogoId));
}
void SetNotice(ServerCall& call) {
  call.db.Run("UPDATE guilds SET notice = ?2 WHERE number = ?1", LedGuild(call).number, GuildText(call, "notice"));
}
void SetDescription(ServerCall& call) {
  call.db.Run("UPDATE guilds SET description = ?2 WHERE number = ?1", LedGuild(call).number,
              GuildText(call, "description"));
}
void SetBuffs(ServerCall& call) {
  call.db.Run("UPDATE guilds SET buffs = ?2 WHERE number = ?1", LedGuild(call).number, GuildText(call, "buffs"));
}
void SetAutoAccept(ServerCall& call) {
  call.db.Run("UPDATE guilds SET isAutoAccept = ?2 WHERE number = ?1", LedGuild(call).number,
              call.FormFlag("isAutoAccept"));
}

// ---- every day
void BringOrbs(ServerCall& call) {
  OwnGuild(call).AddOrbs(int(call.FormNumber("token", 0, kMostOrbsOfBattle)), call.now);
  call.Count("boss battles", kMostBattles);
}

void BringExp(ServerCall& call) {
  OwnGuild(call).AddExp(int(call.FormNumber("exp", 0, kMostOrbsOfBattle)));
  call.Count("gains of exp", kMostBattles + 1);  // and his check-in
}

std::vector<MemberCheckInData> CheckIns(ServerCall& call) {
  const DateTime day = call.now.StartOfDay().AddDays(call.Query("date") == "yesterday" ? -1 : 0);
  std::vector<MemberCheckInData> users;
  for (const auto& [id, time] : call.db.All<std::tuple<std::string, DateTime>>(
           "SELECT playerId, time FROM checkIns WHERE guild = ?1 AND day = ?2 LIMIT 100", OwnGuild(call).number, day))
    users.push_back({id, time});
  return users;
}

void KeepLog(ServerCall& call) {
  const ServerGuild guild = OwnGuild(call);
  auto log = ServerCall::Sent<std::vector<GuildLog>>(call.Form("log"));
  RequireWithin("the entries of a log", std::int64_t(log.size()), 0, GuildLog::kMostEntries);
  for (GuildLog& entry : log) {
    RequireWithin("value", entry.value, 0, std::numeric_limits<int>::max());
    entry.userName = PlainName(entry.userName);
    entry.time = std::min(entry.time, call.now);  // or it would stay on top
  }
  // He sends the whole log as he has read it; others may have written since.
  const auto known = FromText<std::vector<GuildLog>>(guild.Log());
  std::erase_if(log, [&](const GuildLog& entry) { return std::ranges::count(known, entry) > 0; });
  guild.AddToLog(std::move(log));
}

const ServerRoutes kGuildRoutes({
    {"GET", "/guilds", ShowGuild},
    {"GET", "/guilds/search", SearchGuilds},
    {"GET", "/guilds/random", RecommendGuilds},
    {"GET", "/guilds/top", ShowTopGuilds},
    {"GET", "/guilds/log", [](ServerCall& call) { return JsonObjectOf({{"log", OwnGuild(call).Log()}}); }},
    {"GET", "/guilds/daily-boss-token",
     [](ServerCall& call) { return JsonObjectOf({{"dailyBossToken", ToText(OwnGuild(call).Orbs(call.now))}}); }},
    {"GET", "/guilds/checkin/users",
     [](ServerCall& call) { return JsonObjectOf({{"users", ToText(CheckIns(call))}}); }},
    {"GET", "/guilds/checkin/count", [](ServerCall& call) { return std::to_string(CheckIns(call).size()); }},
    {"POST", "/guilds/create", CreateGuild},
    {"POST", "/guilds/request-join", AskToJoin},
    {"POST", "/guilds/response-join", AnswerApplication},
    {"POST", "/guilds/decline-all-requests", DeclineAll},
    {"POST", "/guilds/member/leader", ChangeLeader},
    {"POST", "/guilds/member/kick", KickMember},
    {"POST", "/guilds/leave", LeaveGuild},
    {"POST", "/guilds/disband", [](ServerCall& call) { LedGuild(call).Disband(); }},
    {"POST", "/guilds/update/logo", SetLogo},
    {"POST", "/guilds/update/notice", SetNotice},
    {"POST", "/guilds/update/description", SetDescription},
    {"POST", "/guilds/update/buffs", SetBuffs},
    {"POST", "/guilds/update/auto-accept", SetAutoAccept},
    {"POST", "/guilds/update/log", KeepLog},
    {"POST", "/guilds/exp/increase", BringExp},
    {"POST", "/guilds/daily-boss-token", BringOrbs},
    {"POST", "/guilds/checkin",
     [](ServerCall& call) { Require(OwnGuild(call).CheckIn(call.player, call.now), "checked in already"); }},
});
}  // namespace
