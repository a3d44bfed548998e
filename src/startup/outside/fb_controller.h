// The player's account at the social network: brings the network up, logs him in and out, remembers who he is.
//   FbController::Instance()->LoginWithReadPermission([](bool isLoggedIn) { ... });
// Every callback runs once where nothing else is said. The id by which the game names the player is PlayerAccount's.
#pragma once
#include <optional>

#include "core/singleton.h"
#include "startup/net/server_answer.h"
#include "startup/outside/social_login.h"

struct FbUserInfo {
  std::string id, name, email;
  std::string profileImageURL;  // without the access token that it needs
  FIELDS(id, name, email, profileImageURL)
};

class FbController : public Singleton<FbController> {
public:
  // Also logs a known player in to the game server. Done after ten seconds at most, whether the network has answered or
  // not; never when it had begun already, nor when another user than the stored one turns up: the player must then
  // start the game anew.
  void InitFacebook(Action done);

  void LoginWithReadPermission(DoneCallback done);
  void LoginWithPublishAction(DoneCallback done);  // may also post in his name
  void Logout(Action done = nullptr);              // and unlinks
  void EndLogin();                                 // of a link that is not complete; what the save was before, it stays
  static std::string WayBack();                    // for who is about to log out: what he needs then
  Routine RoutineCheckTokenExpiration();           // renews a login that must last, again and again; not used yet

  // A login lasts for this run. The link is in the store: this save is the account's, and may be copied over the
  // server's. A start that finds a login without a link logs out.
  void SaveLoggedInUserInfo();  // links to who is logged in
  void Unlink();
  static constexpr char kToldOfCode[] = "is_told_of_code";  // in the store with the link: he knows why to keep it
  static bool IsLinked();                                   // to any account, also before the network knows him again
  static std::string LinkedAccount();                       // at the game server
  bool IsLinkedTo(const std::string& serverUserId) const;

  using UserCallback = std::function<void(const std::optional<FbUserInfo>&)>;
  void GetLoggedInUserInfomation(UserCallback done);  // asks him to log in if need be
  const std::optional<FbUserInfo>& LoggedInUserInfo() const { return user; }

  std::string ProfileImageLink(const std::string& fbId) const;  // it takes the app's token too
  std::string graphUrl;                                         // where the network keeps its users' pictures
  std::string appToken;                                         // by which it knows the game; neither stored nor logged
  FIELDS(graphUrl, appToken)

private:
  void OnInitComplete();
  void TellWaiting();
  void LoadUserInfo();
  void TakeOldId(const SocialToken& token);
  void LoginToServer(const SocialToken& token);
  void AskWhoHeIs(const SocialToken& token);
  void RefuseOtherUser();
  void LogIn(const std::string& permission, DoneCallback done);
  void AskToLogIn(const std::string& permission, DoneCallback done, bool isSecondTry);

  std::optional<FbUserInfo> user;
  std::vector<Action> waiting;  // for the network to have begun
  bool isBeginning = false;
  int countLogout = 0;
};
