// Accounts with their saves, gift codes, and what everybody may ask.
#include <algorithm>

#include "own_remote_config.h"
#include "server_call.h"

namespace {
struct LoginUser {
  std::string id, name;
  FIELDS(id, name)
};
struct LoginAnswer {
  LoginUser user;
  std::string token, refreshToken;
  FIELDS(user, token, refreshToken)
};
struct SavedProfile {
  GuildMemberProfile profile;
  FIELDS(profile)
};

std::string Tell(const ServerSessions::Session& session) {
  return ToText(LoginAnswer{{session.playerId, ""}, session.token, session.refreshToken});
}

ServerAccount& AccountOf(const std::string& socialId, ServerData& data) {
  for (auto& [id, account] : data.accounts)
    if (account.socialId == socialId) return account;
  std::size_t number = data.accounts.size() + 1;
  while (data.accounts.Has(Format("player-{0}", number))) ++number;
  const std::string id = Format("player-{0}", number);
  return data.accounts[id] = {.id = id, .socialId = socialId};
}

// The real server asks the social network whose token this is. Here its part before a ":" names the player.
std::string LogIn(ServerCall& call) {
  const std::string token = call.Form("access_token"), socialId = token.substr(0, token.find(':'));
  if (socialId.empty()) throw ServerRefusal("access_token is missing");
  return Tell(call.sessions.Begin(AccountOf(socialId, call.data).id, call.now));
}

std::string RefreshLogin(ServerCall& call) {
  if (const auto* session = call.sessions.Refresh(call.Form("refreshToken"), call.now)) return Tell(*session);
  throw ServerRefusal("log in again", 401);
}

std::string ShowRemoteConfig(ServerCall& call) {
  return call.data.remoteConfig.empty() ? MakeRemoteConfig(call.now, call.server) : call.data.remoteConfig;
}

std::string KeepSave(ServerCall& call) {
  call.Body<SavedProfile>();  // throws when it is no save
  call.player->save = call.body;
  return "";
}

std::string DeleteAccount(ServerCall& call) {
  ForgetPlayer(call.data, call.player->id);
  return "";
}

// ---- gift codes
GiftcodeData& CodeFor(ServerCall& call, std::string code) {
  std::transform(code.begin(), code.end(), code.begin(),
                 [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
  auto& codes = call.data.giftcodes;
  const auto found =
      std::find_if(codes.begin(), codes.end(), [&](const GiftcodeData& one) { return one.code == code; });
  const auto& used = call.player->usedGiftcodes;
  if (found == codes.end()) throw ServerRefusal("no such gift code", 404);
  if (std::find(used.begin(), used.end(), code) != used.end()) throw ServerRefusal("this gift code was used");
  return *found;
}

std::string UseGiftcode(ServerCall& call) {
  GiftcodeData& code = CodeFor(call, call.Form("code"));
  ++code.totalUses;
  call.player->usedGiftcodes.push_back(code.code);
  if (code.isUnblock) call.player->isBlocked = false;
  return "";
}
}  // namespace

void ForgetPlayer(ServerData& data, std::string playerId) {
  LeaveGuilds(data, playerId);
  for (auto& [place, players] : data.arenas) players.Remove(playerId);
  for (auto& [place, players] : data.bossRankings) players.Remove(playerId);
  data.accounts.Remove(playerId);
}

GuildMemberProfile ServerAccount::Profile() const {
  return save.empty() ? GuildMemberProfile{} : FromText<SavedProfile>(save, "save", Reading::SAVE).profile;
}

std::vector<ServerRoute> AccountRoutes() {
  constexpr CallerMust kNothing = CallerMust::NOTHING, kJustLogIn = CallerMust::JUST_LOG_IN;
  return {
      {"GET", "/time", [](ServerCall& call) { return ToIsoText(call.now); }, kNothing},
      {"GET", "/static/remote_config.txt", ShowRemoteConfig, kNothing},
      {"POST", "/login/facebook", LogIn, kNothing},
      {"POST", "/refresh-token", RefreshLogin, kNothing},
      {"POST", "/users", KeepSave, kJustLogIn},
      {"GET", "/users", [](ServerCall& call) { return call.player->save; }, kJustLogIn},
      {"POST", "/users/delete", DeleteAccount, kJustLogIn},
      {"GET", "/users/block", [](ServerCall&) { return std::string(); }},
      {"GET", "/v2/giftcode/{}", [](ServerCall& call) { return ToText(CodeFor(call, call.Part(0))); }, kJustLogIn},
      {"POST", "/v2/giftcode/used", UseGiftcode, kJustLogIn},
  };
}
