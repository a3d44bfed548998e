// What the game's operators ask: tools/operator.cpp. Closed until the server is told their header.
#include "accounts.h"
#include "data/events/remote_config.h"
#include "server_call.h"

namespace {
void KeepRemoteConfig(ServerCall& call) {
  call.Body<RemoteConfigResponse>();  // what can't be read here, no game can read
  call.db.Run("INSERT OR REPLACE INTO settings VALUES ('remoteConfig', ?1)", call.request.body);
}

struct ShownUser {
  std::string id;
  bool isBlocked = false;
  GuildMemberProfile profile;
  FIELDS(id, isBlocked, profile)
};
std::string ShowUsers(ServerCall& call, const char* sqlForIds, const std::string& wanted) {
  std::vector<ShownUser> users;
  for (const std::string& id : call.db.All<std::string>(sqlForIds, wanted))
    users.push_back({id, IsBlocked(call.db, id), ProfileOf(call.db, id, call.now)});
  return ToText(users);
}
std::string ShowUser(ServerCall& call) {
  return ShowUsers(call, "SELECT id FROM accounts WHERE id = ?1", call.Query("id"));
}
std::string SearchUsers(ServerCall& call) {  // the one request that reads all names
  return ShowUsers(call, "SELECT id FROM accounts WHERE instr(lower(name), lower(?1)) LIMIT 100", call.Query("q"));
}

std::string NamedPlayer(ServerCall& call) {
  std::string id = call.Form("userId");
  Require(call.db.Has("SELECT 1 FROM accounts WHERE id = ?1", id), "no such user", 404);
  return id;
}

const ServerRoutes kOperatorRoutes({
    {"POST", "/backdoor/remoteconfig", KeepRemoteConfig, CallerMust::OPERATE},
    {"GET", "/backdoor/users", ShowUser, CallerMust::OPERATE},
    {"GET", "/backdoor/users/search", SearchUsers, CallerMust::OPERATE},
    {"POST", "/backdoor/users/block", [](ServerCall& call) { SetBlocked(call.db, NamedPlayer(call), true); },
     CallerMust::OPERATE},
    {"POST", "/backdoor/users/unblock", [](ServerCall& call) { SetBlocked(call.db, NamedPlayer(call), false); },
     CallerMust::OPERATE},
    {"POST", "/backdoor/users/delete", [](ServerCall& call) { ForgetPlayer(call.db, NamedPlayer(call)); },
     CallerMust::OPERATE},
});
}  // namespace
