// The game server: who is logged in there, and all that can be asked of it.
//   DBService::Instance()->dbGuild.GetTopGuild([](bool isSuccess, const std::vector<GuildInfo>& guilds) { ... });
// Its address stands in content/config/game_server.json. The login lasts as long as the program runs.
#pragma once
#include "core/singleton.h"
#include "startup/net/db_arena.h"
#include "startup/net/db_guild.h"
#include "startup/net/db_user.h"
#include "startup/net/db_utility.h"
#include "startup/net/db_world_boss.h"

struct ServerReport;
enum class AccountMust { NOTHING, EXIST };  // else a new player's is made

// Who is logged in there.
struct AuthUserInfo {
  std::string fbId, authId;  // the game server's id, both
  std::string name, email;   // as the social network knows him
  FIELDS(fbId, authId, name, email)

  std::string ToString() const;  // not used yet, as the next
  std::string GetJsonString() const { return ToText(*this); }
};

class DBService : public Singleton<DBService> {
public:
  // The server inside this program, for who plays alone: see server/own_server.h
  static constexpr const char* kOwnServer = "own://server";

  DBArena dbArena{*this};
  DBGuild dbGuild{*this};
  DBUser dbUser{*this};
  DBUtility dbUtility{*this};
  DBWorldBoss dbWorldBoss{*this};

  // ---- login, by what the social network gave the player: startup/outside/social_login.h
  static bool IsLoginSuccess();                         // also false while there is no DBService
  const std::string& UserId() const { return userId; }  // of the last login
  std::optional<AuthUserInfo> authUserInfo;             // of this one

  void LoginFacebook(const std::string& accessToken);  // by itself: goes on trying, asks nobody
  using UserCallback = std::function<void(const std::optional<AuthUserInfo>& user)>;  // none: it has failed
  void AuthenWithFacebook(const std::string& accessToken, UserCallback done,          // the player asked for it
                          AccountMust must = AccountMust::NOTHING);
  bool isAccountMissing = false;                                 // therefore the last login has failed
  void LoginApple(const std::string& accessToken);               // not used yet, as the next
  void LoginEditor(const std::string& fbId, DoneCallback done);  // by the bare id: for a developers' server
  void LogOut();                                                 // answers to earlier logins don't count any more

  void OnNewDay();  // for all groups of operations

  // ---- results that the server counts. Each lies in the save until the server has answered that it has it: home sends
  // them again, also after a login and a restart. The server counts each once, however often it comes.
  // One of the same path and id takes the place of the older; without an id, it is one of its own.
  void KeepReport(const HttpRequest& request, const std::string& path, std::int64_t id = 0);
  ServerReport MakeReport(const HttpRequest& request, const std::string& path, std::int64_t id = 0) const;  // not kept
  void SendReports(Action then = {});  // `then` runs once all are answered, or can't be: at once when there are none

  // What must not be lost has a number, and our game server answers with it, as it says at the login. A hotel's
  // network, a proxy or a page that says "back soon" may call anything a success. Of other servers the status is all
  // there is.
  bool IsReceipt(const ServerAnswer& answer, std::int64_t number) const {
    return answer.IsSuccess() && (!givesReceipts || answer.body == std::to_string(number));
  }
  // Such a server also refuses a copy that would replace another phone's.
  bool GivesReceipts() const { return givesReceipts; }

  // For the groups of operations.
  void Send(const HttpRequest& request, const std::string& path, AnswerCallback done);
  void Poll(const std::string& path, AnswerCallback done);  // a GET that is sent again and again, and never logged

  std::string doMain = kOwnServer;  // scheme and host: "https://game.example"
  float timeAutoLogin = 5;          // seconds from a failed login to the next
  FIELDS(doMain, timeAutoLogin)

private:
  void Exchange(HttpRequest request, const std::string& path, AnswerCallback done, bool isLogged);
  void SendLogin(const std::string& path, const HttpFields& form, AnswerCallback done);  // none of it is logged
  bool TakeLogin(const ServerAnswer& answer);
  void LoginAndRefresh(const std::string& path, const HttpFields& form, DoneCallback done);
  void LoginAgain();
  void ForgetPlayer();  // answers to what was asked for him don't count any more
  void AuthenError();
  bool MayRenew();
  void SendReport(const ServerReport& report);
  void TellReportsSent();

  std::vector<Action> whenReportsSent;
  std::string userId, token, refreshToken;
  bool isLoginSuccess = false, isRequestingLogin = false, givesReceipts = false;
  int countLogOut = 0;  // also when another player logs in
  TimeSpan renewedSince;
  int countRenewed = 0;  // since then
};
