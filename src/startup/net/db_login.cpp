// Logging in to the game server and staying so.
#include "core/debug_custom.h"
#include "data/dynamic_value.h"
#include "startup/net/db_service.h"
#include "startup/platform/social_login.h"

namespace {
struct UserLogin {
  std::string id, name;
  FIELDS(id, name)
};
struct DataLogin {
  UserLogin user;
  std::string token, refreshToken;
  FIELDS(user, token, refreshToken)
};
}  // namespace

bool DBService::IsLoginSuccess() {
  const Ref<DBService> service = Instance();
  return service && service->isLoginSuccess;
}

bool DBService::TakeLogin(const ServerAnswer& answer) {
  const std::optional<DataLogin> login = answer.Read<DataLogin>();
  if (!login || login->token.empty()) return false;
  if (!login->user.id.empty()) userId = login->user.id;
  token = login->token;
  refreshToken = login->refreshToken;
  return !userId.empty();
}

void DBService::AuthenWithFacebook(const std::string& accessToken, DoneCallback done) {
  const auto read = [self = Ref(this), logOuts = countLogOut, done](const ServerAnswer& answer) {
    // An answer that comes after a logout would put the next player's save in the place of this one's copy.
    if (!self || self->countLogOut != logOuts) return done(false);
    const std::string before = std::exchange(self->userId, "");
    self->isLoginSuccess = self->TakeLogin(answer);
    if (self->userId != before) self->ForgetPlayer();
    self->isRequestingLogin = false;
    if (!self->isLoginSuccess) DebugCustom::LogWarning("login to server failed");
    done(self->isLoginSuccess);
  };
  SendLogin("/login/facebook", {{"access_token", accessToken}}, read);
}

void DBService::LoginFacebook(const std::string& accessToken) {
  if (isLoginSuccess || isRequestingLogin) return;
  isRequestingLogin = true;
  AuthenWithFacebook(accessToken, [self = Ref(this)](bool isSuccess) {
    if (!isSuccess && self) self->AfterReal(self->timeAutoLogin, [self] { self->LoginAgain(); });
  });
}

void DBService::LoginAgain() {
  const std::string accessToken = Service<SocialLogin>().GetTokenFb();
  if (!accessToken.empty()) LoginFacebook(accessToken);
}

void DBService::AuthenError() {
  if (!isLoginSuccess || token.empty() || refreshToken.empty()) return;
  isRequestingLogin = true;
  SendLogin("/refresh-token", {{"refreshToken", refreshToken}},
            [self = Ref(this), logOuts = countLogOut](const ServerAnswer& answer) {
              if (!self || self->countLogOut != logOuts) return;
              self->isRequestingLogin = false;
              self->isLoginSuccess = self->TakeLogin(answer);
              if (self->isLoginSuccess) return;
              Service<SocialLogin>().RenewToken([self](bool) {
                if (self) self->LoginAgain();
              });
            });
}

void DBService::LogOut() {
  ForgetPlayer();
  isLoginSuccess = isRequestingLogin = false;
  userId.clear();
  token.clear();
  refreshToken.clear();
}

void DBService::ForgetPlayer() {
  ++countLogOut;
  DynamicValue::Instance().playerGuildInfo.reset();
  DynamicValue::Instance().localPlayerArenaData.reset();
}
