#include "startup/outside/fb_controller.h"

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/objects/model.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "startup/net/db_service.h"
#include "startup/outside/account_code.h"
#include "startup/remote_config_manager.h"

COMPONENT(FbController)

namespace {
constexpr const char* kUserKey = "FbUserInfo";
// The game server's id; older versions stored none. Twice, since with one wrong byte it would be somebody else's.
constexpr const char *kAccountKey = "linked_account", *kAccountCopyKey = "linked_account_copy";
constexpr float kPatience = 10;  // seconds for the network to begin
constexpr const char *kRead = "public_profile", *kPublish = "publish_actions";

bool Allows(const SocialToken& token, const std::string& permission) {
  return permission == kRead || std::ranges::find(token.permissions, permission) != token.permissions.end();
}

struct GraphUser {
  std::string id, name, email;
  FIELDS(id, name, email)
};
}  // namespace

// ---- at the start
void FbController::InitFacebook(Action done) {
  if (Service<SocialLogin>().HasBegun()) return DebugCustom::Log("The social network has begun already");
  waiting.push_back(std::move(done));
  AfterReal(kPatience, [this] { TellWaiting(); });
  if (std::exchange(isBeginning, true)) return;
  Service<SocialLogin>().Begin([self = Ref(this)] {
    if (self) self->OnInitComplete();
  });
}

void FbController::TellWaiting() {
  for (const Action& done : std::exchange(waiting, {})) Guarded("social network", done);
}

void FbController::OnInitComplete() {
  isBeginning = false;
  if (Service<SocialLogin>().Token() && !PlayerStore().Has(kUserKey)) EndLogin();  // the game ended half-way
  if (const auto token = Service<SocialLogin>().Token()) {
    LoadUserInfo();
    TakeOldId(*token);
    if (user && user->id != token->userId) return AskWhoHeIs(*token);
    if (user) LoginToServer(*token);
  }
  TellWaiting();
}

void FbController::LoadUserInfo() {
  Guarded("social network",
          [this] { user = FromText<FbUserInfo>(PlayerStore().Text(kUserKey, "{}"), kUserKey, Reading::SAVE); });
  if (user && !user->id.empty()) return;
  user.reset();
  GetLoggedInUserInfomation([](const std::optional<FbUserInfo>& found) {
    if (found) PlayerStore().Set(kUserKey, ToText(*found));
  });
}

// Older versions named him by the id that his code is made of now. No server need know him for that.
void FbController::TakeOldId(const SocialToken& token) {
  if (!user || PlayerOfCode(AccountCodeOf(user->id)) != token.userId) return;
  user = FbUserInfo{.id = token.userId};
  const SaveTogether together(PlayerStore());
  PlayerStore().Set(kUserKey, ToText(*user));
  NoteCopyOwner(user->id);
}

void FbController::LoginToServer(const SocialToken& token) {
  const auto login = [] {
    const std::string text = Service<SocialLogin>().GetTokenFb();
    if (const Ref<DBService> server = DBService::Instance(); server && !text.empty()) server->LoginFacebook(text);
  };
  if (token.expires > MasterInfo::GetCurrentDateTime().AddDays(1)) return login();
  Service<SocialLogin>().RenewToken([login](bool) { login(); });  // the old one is good for some hours
  AfterReal(kPatience, login);                                    // the network may never answer
}

// A single wrong byte makes him another. The game server knows whose account the save is linked to; while it can't be
// asked, he plays on.
void FbController::AskWhoHeIs(const SocialToken& token) {
  const Ref<DBService> server = DBService::Instance();
  if (!PlayerStore().Has(kAccountKey)) return RefuseOtherUser();
  user = FbUserInfo{.id = token.userId};  // nothing else that was stored is sure either
  if (!server) return TellWaiting();
  server->AuthenWithFacebook(token.text, [self = Ref(this)](const std::optional<AuthUserInfo>& account) {
    if (!self) return;
    if (account && !self->IsLinkedTo(account->authId)) return self->RefuseOtherUser();
    if (account) {
      self->SaveLoggedInUserInfo();
      NoteCopyOwner(self->user->id);
    }
    self->TellWaiting();
  });
}

// What is stored belongs to somebody else, who has his copy on the server.
void FbController::RefuseOtherUser() {
  waiting.clear();
  UserData::isDisableSaveDataLocal = true;  // the network may have answered late, when the save was loaded already
  PlayerStore().DeleteAll();
  Logout();
  UIManager::Instance()->ShowNotice({.content = "An error occurred. Please try again later...",
                                     .isBackable = false,
                                     .isUnasked = true,
                                     .labelYes = LabelForUpdate(),
                                     .yes = LeaveForUpdate});
}

// ---- login
void FbController::LoginWithReadPermission(DoneCallback done) { LogIn(kRead, std::move(done)); }
void FbController::LoginWithPublishAction(DoneCallback done) { LogIn(kPublish, std::move(done)); }

void FbController::LogIn(const std::string& permission, DoneCallback done) {
  if (Service<SocialLogin>().HasBegun()) return AskToLogIn(permission, std::move(done), false);
  InitFacebook([self = Ref(this), permission, done] {
    if (self && Service<SocialLogin>().HasBegun()) return self->AskToLogIn(permission, done, false);
    done(false);
  });
}

void FbController::AskToLogIn(const std::string& permission, DoneCallback done, bool isSecondTry) {
  if (const auto token = Service<SocialLogin>().Token(); token && Allows(*token, permission)) return done(true);
  Service<SocialLogin>().LogIn(permission, [=, self = Ref(this)](SocialLogin::Result result) {
    if (!self) return done(false);
    if (result == SocialLogin::Result::OTHER_USER && !isSecondTry) {
      self->EndLogin();
      return self->AskToLogIn(permission, done, true);
    }
    if (result != SocialLogin::Result::LOGGED_IN) return done(false);
    if (self->user) return done(true);
    self->GetLoggedInUserInfomation([done](const auto&) { done(true); });
  });
}

void FbController::Logout(Action done) {
  EndLogin();
  Unlink();
  if (done) done();
}

void FbController::EndLogin() {
  ++countLogout;
  Service<SocialLogin>().LogOut();
  user.reset();
  if (const Ref<DBService> server = DBService::Instance()) server->LogOut();
  PlayerStore().Delete(kUserKey);
}

std::string FbController::WayBack() {
  const std::string code = Service<SocialLogin>().Code();
  return code.empty() ? "" : Localize("You can come back to this account only with its code:\n{0}", code);
}

Routine FbController::RoutineCheckTokenExpiration() {
  constexpr float kBetween = 300;  // seconds
  const TimeSpan inTime = TimeSpan::OfMinutes(5);
  for (;; co_await RealSeconds(kBetween)) {
    const std::optional<SocialToken> token = Service<SocialLogin>().Token();
    if (token && token->expires <= MasterInfo::GetCurrentDateTime() + inTime)
      Service<SocialLogin>().RenewToken([](bool) {});
  }
}

void FbController::GetLoggedInUserInfomation(UserCallback done) {
  if (!done) done = [](const auto&) {};
  if (!Service<SocialLogin>().Token()) {
    return LoginWithReadPermission(
        [self = Ref(this), done](bool isLoggedIn) { done(isLoggedIn && self ? self->user : std::nullopt); });
  }
  if (user) return done(user);
  const auto take = [self = Ref(this), done, logouts = countLogout](const ServerAnswer& answer) {
    const auto found = answer.Read<GraphUser>();
    if (!self || !found || found->id.empty() || self->countLogout != logouts) return done({});
    self->user = FbUserInfo{found->id, found->name, found->email, self->ProfileImageLink(found->id)};
    done(self->user);
  };
  Service<SocialLogin>().Graph({.address = "/me?fields=name,id"}, take);
}

std::string FbController::ProfileImageLink(const std::string& fbId) const {
  return graphUrl + "/" + PercentEncoded(fbId) + "/picture?width=130&height=130";
}

// ---- the link
void FbController::SaveLoggedInUserInfo() {
  DebugCustom::Log("[SaveLoggedInUserInfo]");
  const std::optional<SocialToken> token = Service<SocialLogin>().Token();
  if (!token) return;
  const SaveTogether together(PlayerStore());
  PlayerStore().Set(kUserKey, ToText(user.value_or(FbUserInfo{.id = token->userId})));
  if (!DBService::IsLoginSuccess()) return;
  for (const char* key : {kAccountKey, kAccountCopyKey}) PlayerStore().Set(key, DBService::Instance()->UserId());
}

void FbController::Unlink() {
  const SaveTogether together(PlayerStore());
  for (const char* key : {kUserKey, kAccountKey, kAccountCopyKey, kToldOfCode}) PlayerStore().Delete(key);
}

bool FbController::IsLinked() { return PlayerStore().Has(kUserKey); }
std::string FbController::LinkedAccount() { return PlayerStore().Text(kAccountKey); }

bool FbController::IsLinkedTo(const std::string& serverUserId) const {
  return IsLinked() && (!PlayerStore().Has(kAccountKey) || LinkedAccount() == serverUserId ||
                        PlayerStore().Text(kAccountCopyKey) == serverUserId);
}
