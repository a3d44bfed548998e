// What the game's operators ask: tools/operator.cpp. Closed until the server is told their header.
#include <algorithm>

#include "server_call.h"

namespace {
std::string KeepGiftcode(ServerCall& call) {
  const auto code = call.Body<GiftcodeData>();
  if (code.code.empty()) throw ServerRefusal("a gift code needs a code");
  std::erase_if(call.data.giftcodes, [&](const GiftcodeData& one) { return one.code == code.code; });
  call.data.giftcodes.push_back(code);
  return "";
}

std::string KeepRemoteConfig(ServerCall& call) {
  call.Body<JsonPart>();  // throws when it is no JSON: no game could read it
  call.data.remoteConfig = call.body;
  return "";
}

struct ShownUser {
  std::string id;
  bool isBlocked = false;
  GuildMemberProfile profile;
  FIELDS(id, isBlocked, profile)
};
template <class Wanted>
std::string Users(ServerCall& call, Wanted wanted) {
  std::vector<ShownUser> users;
  for (const auto& [id, account] : call.data.accounts)
    if (const ShownUser user{id, account.isBlocked, account.Profile()}; wanted(user)) users.push_back(user);
  return ToText(users);
}

ServerAccount& NamedAccount(ServerCall& call) {
  if (ServerAccount* account = call.data.accounts.Find(call.Form("userId"))) return *account;
  throw ServerRefusal("no such user", 404);
}
std::string SetBlocked(ServerCall& call, bool isBlocked) {
  NamedAccount(call).isBlocked = isBlocked;
  return "";
}
}  // namespace

std::vector<ServerRoute> OperatorRoutes() {
  constexpr CallerMust kOperate = CallerMust::OPERATE;
  return {
      {"POST", "/backdoor/v2giftcode/", KeepGiftcode, kOperate},
      {"POST", "/backdoor/remoteconfig", KeepRemoteConfig, kOperate},
      {"GET", "/backdoor/users",
       [](ServerCall& call) { return Users(call, [&](const ShownUser& user) { return user.id == call.Query("id"); }); },
       kOperate},
      {"GET", "/backdoor/users/search",
       [](ServerCall& call) {
         return Users(call,
                      [&](auto& user) { return user.profile.userName.find(call.Query("q")) != std::string::npos; });
       },
       kOperate},
      {"POST", "/backdoor/users/block", [](ServerCall& call) { return SetBlocked(call, true); }, kOperate},
      {"POST", "/backdoor/users/unblock", [](ServerCall& call) { return SetBlocked(call, false); }, kOperate},
      {"POST", "/backdoor/users/delete",
       [](ServerCall& call) { return ForgetPlayer(call.data, NamedAccount(call).id), std::string(); }, kOperate},
  };
}
