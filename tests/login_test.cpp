#include "server_fixture.h"
#include "startup/outside/account_code.h"
#include "startup/outside/player_account.h"
#include "startup/outside/social_login.h"

namespace {
class Network : public SocialLogin {
public:
  std::optional<SocialToken> Token() const override { return SocialToken{.text = token}; }
  std::string token = AccountCodeOf("ada");
};

class Login : public ServerTest {
protected:
  Login() { SetService<SocialLogin>(std::make_unique<Network>()); }
  ~Login() override { SetService<SocialLogin>(nullptr); }
  Network& Social() { return static_cast<Network&>(Service<SocialLogin>()); }
  void Answer(const std::string& path, int status, const std::string& body = "", bool isOnce = false) {
    standIn.Add({.method = "POST", .path = path, .status = status, .body = body, .isOnce = isOnce});
  }
};
}  // namespace

TEST_F(Login, TriesEvery5SecondsWhateverComesBack) {
  for (const char* body : {"", "no JSON", "{}", R"({"user":{"id":"x"},"token":7})"}) {
    SCOPED_TRACE(body);
    standIn = StandInServer();
    Server().LogOut();
    Answer("/login/facebook", 200, body);
    Server().LoginFacebook(Social().token);
    Server().LoginFacebook(Social().token);  // one is on its way
    PlayWithServer(4.9);
    EXPECT_EQ(CountRequests("POST /login/facebook"), 1);
    EXPECT_FALSE(DBService::IsLoginSuccess());
    EXPECT_EQ(Service<PlayerAccount>().GetID(), "");
    standIn.Forget("POST", "/login/facebook");
    PlayWithServer(0.3);
    EXPECT_TRUE(DBService::IsLoginSuccess());
    EXPECT_EQ(Service<PlayerAccount>().GetID(), "player-1");
  }
  PlayWithServer(6);
  EXPECT_EQ(CountRequests("POST /login/facebook"), 2);
}

TEST_F(Login, OfWhoHasLeftDoesNotComeBack) {
  standIn.delay = 2;
  Server().LoginFacebook(Social().token);
  Social().token = "";
  Server().LogOut();
  PlayWithServer(10);
  EXPECT_FALSE(DBService::IsLoginSuccess());
  EXPECT_EQ(CountRequests("POST /login/facebook"), 1);
}

TEST_F(Login, OfAnotherPlayerVoidsWhatTheFirstOneAsked) {
  LogIn("ada");
  standIn.delay = 2;
  std::string told;
  Server().dbUser.GetUserData([&](bool isSuccess, const std::string&) { told = isSuccess ? "ada's" : "nothing"; });
  standIn.delay = 0;
  EXPECT_TRUE(Authenticate(AccountCodeOf("bob")));
  PlayWithServer(3);
  EXPECT_EQ(told, "nothing");
}

TEST_F(Login, IsRenewedWhenTheServerWantsIt) {
  LogIn("ada");
  const auto loadSave = [&](DoneCallback done) { Server().dbUser.GetUserData([=](bool ok, auto&) { done(ok); }); };
  EXPECT_TRUE(Told(loadSave));
  EXPECT_EQ(Server().authUserInfo->ToString(), "FbID: player-1 | AuthId: player-1 | Name:  | Email: ");
  ExpireTokens();
  EXPECT_FALSE(Told(loadSave));
  PlayWithServer(0.1);
  EXPECT_TRUE(Told(loadSave));
  EXPECT_EQ(CountRequests("POST /refresh-token"), 1);

  ExpireTokens();
  Answer("/refresh-token", 200, "nonsense", true);
  EXPECT_FALSE(Told(loadSave));
  PlayWithServer(0.1);  // by the social network
  EXPECT_TRUE(Told(loadSave));

  Server().LogOut();
  EXPECT_FALSE(Server().authUserInfo);
  EXPECT_FALSE(Told(loadSave));
  PlayWithServer(6);
  EXPECT_FALSE(DBService::IsLoginSuccess());
}

TEST_F(Login, LeavesNoSecretInTheLog) {
  const std::string code = AccountCodeOf("ada");
  LogIn("ada");
  ExpireTokens();
  Told([&](DoneCallback done) { Server().dbUser.SaveUserData("{}", done); });
  PlayWithServer(0.1);
  EXPECT_TRUE(HasLogged("url=own://server/refresh-token"));
  Answer("/login/facebook", 200, R"({"token":"half-a-tok)");  // the connection broke
  Server().LogOut();
  EXPECT_FALSE(Authenticate(code));
  for (const char* secret : {code.c_str(), "\"token\"", "Bearer", "refreshToken", "half-a"})
    EXPECT_FALSE(HasLogged(secret)) << secret;
}

TEST_F(Login, TellsWhetherTheServerGivesReceipts) {
  const auto isSaved = [&] { return Told([&](DoneCallback done) { Server().dbUser.SaveUserData("{}", done); }); };
  Answer("/users", 200);  // as a hotel's network may, too
  LogIn("ada");
  EXPECT_FALSE(isSaved());
  Answer("/login/facebook", 200, R"({"user":{"id":"x"},"token":"t","refreshToken":"r"})");
  EXPECT_TRUE(Authenticate("any"));
  EXPECT_TRUE(isSaved());
}

TEST_F(Login, IsRenewedOnceForAllWhoNeedIt) {
  LogIn("ada");
  ExpireTokens();
  for (const double delay : {0., 0., 2.}) {  // the last is refused when the others have their new token
    standIn.delay = delay;
    Server().Send({}, "/users", [](const ServerAnswer&) {});
  }
  standIn.delay = 0;
  PlayWithServer(3);
  EXPECT_EQ(CountRequests("POST /refresh-token"), 1);
}

TEST_F(Login, IsNotRenewedWithoutEndForWhatIsRefusedAllTheSame) {
  LogIn("ada");
  standIn.Add({.method = "GET", .path = "/users", .status = 403});
  for (int i = 0; i < 10; ++i) {
    Server().Send({}, "/users", [](const ServerAnswer&) {});
    PlayWithServer(0.1);
  }
  EXPECT_EQ(CountRequests("POST /refresh-token"), 3);
}
