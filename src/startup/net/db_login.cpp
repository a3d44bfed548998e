// Logging in to the game server and staying so.
#include "core/debug_custom.h"
#include "data/modes/arena_of_run.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"
#include "startup/net/server_copy.h"
#include "startup/outside/fb_controller.h"

namespace {
struct UserLogin {
  std::string id, name;
  FIELDS(id, name)
};
struct DataLogin {
  UserLogin user;
  std::string token, refreshToken;
  bool givesReceipts = false;
  FIELDS(user, token, refreshToken, givesReceipts)
};

// What met the expired token.
void SendWhatWaits() {
  DBService::Instance()->SendReports();
  if (User().profile.countUncopied > 0) ServerCopy::SaveDataToServer(true);
}
}  // namespace

std::string AuthUserInfo::ToString() const {
  return Format("FbID: {0} | AuthId: {1} | Name: {2} | Email: {3}", fbId, authId, name, email);
}

bool DBService::IsLoginSuccess() {
  const Ref<DBService> service = Instance();
  return service && service->isLoginSuccess;
}

bool DBService::TakeLogin(const ServerAnswer& answer) {
  const std::optional<DataLogin> login = answer.Read<DataLogin>();
  const bool isRenewal = std::exchange(isLoginSuccess, false);  // which need not name him
  if (!login || login->token.empty()) return false;
  const std::string id = isRenewal && login->user.id.empty() ? userId : login->user.id;
  if (id.empty()) return false;
  if (id != userId) ForgetPlayer();
  userId = id;
  token = login->token;
  refreshToken = login->refreshToken;
  givesReceipts = login->givesReceipts;
  isLoginSuccess = true;
  return true;
}

void DBService::AuthenWithFacebook(const std::string& accessToken, UserCallback done, AccountMust must) {
  constexpr int kDeleted = 410, kMissing = 404;
  authUserInfo.reset();
  const auto read = [self = Ref(this), logOuts = countLogOut, done](const ServerAnswer& answer) {
    // An answer that comes after a logout would put the next player's save in the place of this one's copy.
    if (!self || self->countLogOut != logOuts) return done({});
    self->isRequestingLogin = false;
    self->isAccountMissing = answer.code == kMissing && !answer.Message().empty();
    const Ref<FbController> social = FbController::Instance();
    if (self->TakeLogin(answer)) {
      const FbUserInfo user = social ? social->LoggedInUserInfo().value_or(FbUserInfo()) : FbUserInfo();
      self->authUserInfo = AuthUserInfo{self->userId, self->userId, user.name, user.email};
    } else {
      DebugCustom::LogWarning("login to server failer");
      if (answer.code == kDeleted && social) social->Logout();  // he did so on another phone
    }
    done(std::optional(self->authUserInfo));  // of its own: whoever is told may log out
  };
  const std::string account = FbController::IsLinked() ? FbController::LinkedAccount() : "";
  HttpFields form{{"access_token", accessToken}, {"account", account}};
  if (must == AccountMust::EXIST) form.emplace_back("mustExist", "true");
  SendLogin("/login/facebook", form, read);
}

void DBService::LoginFacebook(const std::string& accessToken) {
  if (isLoginSuccess || isRequestingLogin) return;
  isRequestingLogin = true;
  AuthenWithFacebook(accessToken, [self = Ref(this)](const std::optional<AuthUserInfo>& user) {
    if (!self) return;
    if (!user) return self->AfterReal(self->timeAutoLogin, [self] { self->LoginAgain(); });
    const Ref<FbController> social = FbController::Instance();
    if (!social) return;
    if (!social->IsLinked()) return social->Logout();
    // Also when the account is a new one, since the server has gone back to a backup that didn't know it: this save
    // goes there, unless another phone's has come first.
    social->SaveLoggedInUserInfo();
  });
}

void DBService::LoginApple(const std::string& accessToken) {
  LoginAndRefresh("/login/apple", {{"access_token", accessToken}}, [](bool) {});
}

void DBService::LoginEditor(const std::string& fbId, DoneCallback done) {
  LoginAndRefresh("/login", {{"id", "FB::" + fbId}}, std::move(done));
}

void DBService::LoginAndRefresh(const std::string& path, const HttpFields& form, DoneCallback done) {
  const auto take = [self = Ref(this), logOuts = countLogOut, done](const ServerAnswer& answer) {
    done(answer.IsSuccess() && self && self->countLogOut == logOuts && self->TakeLogin(answer));
  };
  SendLogin(path, form, [self = Ref(this), take, done](const ServerAnswer& answer) {
    const std::optional<DataLogin> login = answer.Read<DataLogin>();
    if (!login || !self) return done(false);
    self->SendLogin("/refresh-token", {{"refreshToken", login->refreshToken}}, take);
  });
}

void DBService::LoginAgain() {
  const std::string accessToken = Service<SocialLogin>().GetTokenFb();
  if (!accessToken.empty()) LoginFacebook(accessToken);
}

// What is refused with a new login, too, is refused for another reason. It would be sent again without end.
bool DBService::MayRenew() {
  constexpr int kMost = 3, kWithin = 30;  // seconds
  const TimeSpan now = DeviceUptime();
  if (now - renewedSince >= TimeSpan::OfSeconds(kWithin)) renewedSince = now, countRenewed = 0;
  return ++countRenewed <= kMost;
}

// One renewal at a time: each of them ends the token that the one before has brought.
void DBService::AuthenError() {
  if (!isLoginSuccess || isRequestingLogin || token.empty() || refreshToken.empty()) return;
  if (!MayRenew()) return;
  isRequestingLogin = true;
  SendLogin("/refresh-token", {{"refreshToken", refreshToken}},
            [self = Ref(this), logOuts = countLogOut](const ServerAnswer& answer) {
              if (!self || self->countLogOut != logOuts) return;
              self->isRequestingLogin = false;
              if (self->TakeLogin(answer)) return SendWhatWaits();
              if (!Service<SocialLogin>().Token()) return;
              const auto login = [self, logOuts](auto...) {
                if (self && self->countLogOut == logOuts) self->LoginAgain();
              };
              Service<SocialLogin>().RenewToken(login);
              self->AfterReal(self->timeAutoLogin, login);  // the network may never answer
            });
}

void DBService::LogOut() {
  isLoginSuccess = false;
  authUserInfo.reset();
  ForgetPlayer();
  token.clear();
  refreshToken.clear();
}

void DBService::ForgetPlayer() {
  ++countLogOut;
  isRequestingLogin = false;
  ThisRun<GuildOfRun>() = {};
  ThisRun<ArenaOfRun>().localPlayerArenaData.reset();
}
