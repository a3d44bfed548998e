// Logins, saves, and what everybody may ask.
#include "accounts.h"

#include <algorithm>
#include <limits>
#include <random>

#include "engine/base/format.h"
#include "engine/base/json_values.h"
#include "engine/base/utf8.h"
#include "made_up_players.h"
#include "own_remote_config.h"
#include "server_call.h"
#include "server_guild.h"
#include "startup/outside/account_code.h"

namespace {
// ---- sessions. A token lasts as long as the server runs, unless many newer ones push it out.
struct LoginUser {
  std::string id, name;
  FIELDS(id, name)
};
struct LoginAnswer {
  LoginUser user;
  std::string token, refreshToken;
  bool givesReceipts = true;  // it answers what must not be lost with its number
  FIELDS(user, token, refreshToken, givesReceipts)
};

std::string NewToken() {
  static std::random_device random;
  std::string token;
  for (int i = 0; i < 4; ++i) token += std::to_string(random()) + "-";
  return token;
}

std::string BeginSession(ServerDatabase& db, const std::string& playerId) {
  constexpr int kMostOfOne = 8, kMostOfAll = 50'000;
  const LoginAnswer login{{playerId, ""}, NewToken(), NewToken()};
  const std::int64_t number = *db.One<std::int64_t>("INSERT INTO sessions VALUES (NULL, ?1, ?2, ?3) RETURNING number",
                                                    playerId, login.token, login.refreshToken);
  db.Run("DELETE FROM sessions WHERE number <= ?1", number - kMostOfAll);
  db.Run(
      "DELETE FROM sessions WHERE number IN "
      "(SELECT number FROM sessions WHERE playerId = ?1 ORDER BY number DESC LIMIT -1 OFFSET ?2)",
      playerId, kMostOfOne);
  return ToText(login);
}

// A real server asks the social network whose token this is. Here it is the player's code, so nobody is let in by what
// others may know of him. What the file keeps of it opens nothing.
std::string LogInAt(ServerCall& call, const std::string& network, const std::string& token) {
  const std::string code = ReadAccountCode(token);
  Require(!code.empty(), "this is no account's code");
  const std::string socialId = network + "=" + LockOfCode(code);
  // A phone that plays for an account logs in by itself, and must not bring back what was deleted on another one.
  Require(!call.db.Has("SELECT 1 FROM deletedAccounts WHERE id = ?1", call.Form("account")), "deleted", 410);
  if (const auto id = call.db.One<std::string>("SELECT id FROM accounts WHERE socialId = ?1", socialId))
    return BeginSession(call.db, *id);
  Require(call.Form("mustExist").empty(), "nobody has this code", 404);
  const std::int64_t number =
      *call.db.One<std::int64_t>("INSERT INTO accounts (socialId) VALUES (?1) RETURNING number", socialId);
  const std::string id = Format("player-{0}", number);
  call.db.Run("UPDATE accounts SET id = ?2, name = ?2, profile = ?3 WHERE number = ?1", number, id,
              ToText(GuildMemberProfile{.userName = id, .lastDayLogin = call.now.StartOfDay()}));
  return BeginSession(call.db, id);
}

std::string LogInById(ServerCall& call) {
  const std::string id = call.Form("id"), prefix = "FB::";
  Require(id.starts_with(prefix), "id is missing");
  return LogInAt(call, "FB", id.substr(prefix.size()));
}

std::string RefreshLogin(ServerCall& call) {
  LoginAnswer login{.token = NewToken(), .refreshToken = call.Form("refreshToken")};
  const auto id = call.db.One<std::string>("UPDATE sessions SET token = ?1 WHERE refreshToken = ?2 RETURNING playerId",
                                           login.token, login.refreshToken);
  Require(id.has_value(), "log in again", 401);
  login.user.id = *id;
  return ToText(login);
}

// ---- saves
// The database picks out the little that is needed, in a time that only grows with the length. No save is refused for
// what its profile says: it may be the player's only copy.
GuildMemberProfile ProfileInSave(ServerCall& call) {
  RequireShallow(call.request.body);
  const auto found =
      call.db.One<std::tuple<std::string, std::int64_t, std::int64_t, std::int64_t, std::string, std::int64_t>>(
          "WITH save AS MATERIALIZED (SELECT iif(json_valid(?1), ?1 -> 'profile', NULL) AS own) "
          "SELECT own ->> 'userName', own ->> 'avatarId', own ->> 'frameId', own ->> 'exp', own ->> 'lastDayLogin', "
          "own ->> 'vipPoints' FROM save WHERE json_type(own) = 'object'",
          call.request.body);
  const std::string& text = call.request.body;  // what no game could read back is no copy
  Require(found && text.find('\0') == std::string::npos && IsUtf8(text), "this is no save");
  const auto& [name, avatarId, frameId, exp, lastDayLogin, vipPoints] = *found;
  const auto held = [](std::int64_t number) {
    return int(std::clamp<std::int64_t>(number, -1, std::numeric_limits<int>::max()));
  };
  return {.userName = PlainName(name),
          .avatarId = held(avatarId),
          .frameId = held(frameId),
          .exp = std::max(held(exp), 0),
          .lastDayLogin = std::min(ParseDateTime(lastDayLogin).value_or(call.now), call.now),
          .vipPoints = std::max(held(vipPoints), 0)};
}

// Each copy names itself last, behind those that its save has grown from. Another phone of his may have written since
// this one looked: then his game asks him which save to go on with.
void RequireGrownFromCopy(ServerCall& call) {
  const bool isStranger = call.db.Has(
      "WITH copy AS (SELECT coalesce(text ->> '$.profile.copiesOnTheirWay[#-1]', 0) AS number FROM saves "
      "WHERE playerId = ?1) "
      "SELECT 1 FROM copy WHERE number <> coalesce(?2 ->> '$.profile.copyNumber', 0) "
      "AND number NOT IN (SELECT value FROM json_each(?2, '$.profile.copiesOnTheirWay'))",
      call.player, call.request.body);
  Require(!isStranger, "another phone has written since", 409);
}

// Answers with the copy's number, so that nobody else's answer is taken for this one.
std::string KeepSave(ServerCall& call) {
  const GuildMemberProfile profile = ProfileInSave(call);
  const std::string number =
      call.db.One<std::string>("SELECT ?1 ->> '$.profile.copiesOnTheirWay[#-1]'", call.request.body).value();
  RequireGrownFromCopy(call);
  call.db.Run("UPDATE accounts SET name = ?2, profile = ?3 WHERE id = ?1", call.player, profile.userName,
              ToText(profile));
  call.db.Run("INSERT INTO saves VALUES (?1, ?2) ON CONFLICT DO UPDATE SET text = ?2", call.player, call.request.body);
  return number;
}

std::string ShowSaveOrNamesakes(ServerCall& call) {
  const std::string name = call.Query("name");
  if (name.empty())
    return call.db.One<std::string>("SELECT text FROM saves WHERE playerId = ?1", call.player).value_or("");
  return JsonListOf(call.db.All<std::string>(
      "SELECT json_object('id', id, 'profile', json(profile)) FROM accounts WHERE name = ?1 LIMIT 20", name));
}

// What operators have published, over the server's own, whose events and offers go on.
std::string ShowRemoteConfig(ServerCall& call) {
  const std::string own = MakeRemoteConfig(call.now, call.server);
  const auto published = call.db.One<std::string>("SELECT text FROM settings WHERE name = 'remoteConfig'");
  return published ? MergeJson(own, *published) : own;
}
}  // namespace

std::string PlayerOfToken(ServerDatabase& db, const std::string& authorization) {
  const std::string scheme = "Bearer ";
  if (!authorization.starts_with(scheme)) return "";
  return db.One<std::string>("SELECT playerId FROM sessions WHERE token = ?1", authorization.substr(scheme.size()))
      .value_or("");
}

GuildMemberProfile ProfileOf(ServerDatabase& db, const std::string& playerId, DateTime now) {
  if (const MadeUpPlayer* player = MadeUpPlayer::Find(playerId)) return player->Profile(now);
  return FromText<GuildMemberProfile>(
      db.One<std::string>("SELECT profile FROM accounts WHERE id = ?1", playerId).value_or("{}"));
}

bool IsBlocked(ServerDatabase& db, const std::string& playerId) {
  return db.Has("SELECT 1 FROM accounts JOIN blocks USING (socialId) WHERE id = ?1", playerId);
}

void SetBlocked(ServerDatabase& db, const std::string& playerId, bool isBlocked) {
  if (isBlocked)
    db.Run("INSERT OR IGNORE INTO blocks SELECT socialId FROM accounts WHERE id = ?1", playerId);
  else
    db.Run("DELETE FROM blocks WHERE socialId = (SELECT socialId FROM accounts WHERE id = ?1)", playerId);
}

void ForgetPlayer(ServerDatabase& db, const std::string& playerId) {
  if (std::optional<ServerGuild> guild = ServerGuild::Of(db, playerId)) guild->Remove(playerId);
  for (const char* sql : {"DELETE FROM applications WHERE playerId = ?1", "DELETE FROM rankings WHERE playerId = ?1",
                          "DELETE FROM messages WHERE senderId = ?1", "DELETE FROM caughtUp WHERE owner = ?1",
                          "DELETE FROM sessions WHERE playerId = ?1", "DELETE FROM accounts WHERE id = ?1",
                          "INSERT OR IGNORE INTO deletedAccounts VALUES (?1)"})
    db.Run(sql, playerId);
}

void LockOldIds(ServerDatabase& db) {
  const auto found = db.All<std::string>(
      "SELECT socialId FROM accounts WHERE socialId BETWEEN 'FB::' AND 'FB:;' "
      "UNION SELECT socialId FROM blocks WHERE socialId BETWEEN 'FB::' AND 'FB:;'");
  for (const std::string& old : found) {
    const std::string code = AccountCodeOf(old.substr(4)), lock = "FB=" + LockOfCode(code);
    db.Run(
        "UPDATE saves SET text = json_set(text, '$.copyOwner', ?2) WHERE json_valid(text) AND playerId = "
        "(SELECT id FROM accounts WHERE socialId = ?1)",
        old, PlayerOfCode(code));
    db.Run("UPDATE accounts SET socialId = ?2 WHERE socialId = ?1", old, lock);
    db.Run("UPDATE blocks SET socialId = ?2 WHERE socialId = ?1", old, lock);
  }
}

namespace {
const ServerRoutes kAccountRoutes({
    {"GET", "/time", [](ServerCall& call) { return ToIsoText(call.now); }, CallerMust::NOTHING},
    {"GET", "/static/remote_config.txt", ShowRemoteConfig, CallerMust::NOTHING},
    {"POST", "/login/facebook", [](ServerCall& call) { return LogInAt(call, "FB", call.Form("access_token")); },
     CallerMust::NOTHING},
    {"POST", "/login/apple", [](ServerCall& call) { return LogInAt(call, "APPLE", call.Form("access_token")); },
     CallerMust::NOTHING},
    {"POST", "/login", LogInById, CallerMust::NOTHING},
    {"POST", "/refresh-token", RefreshLogin, CallerMust::NOTHING},
    {"POST", "/users", KeepSave, CallerMust::JUST_LOG_IN, kMostSaveBytes},
    {"GET", "/users", ShowSaveOrNamesakes, CallerMust::JUST_LOG_IN},
    {"POST", "/users/delete", [](ServerCall& call) { ForgetPlayer(call.db, call.player); }, CallerMust::JUST_LOG_IN},
    {"GET", "/users/block", [](ServerCall&) {}},
});
}  // namespace
