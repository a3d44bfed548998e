// The player's account in the settings. Linked to his account at the social network, his save has a copy on the game
// server and follows him to any phone.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/new_save.h"
#include "startup/platform/fb_controller.h"
#include "startup/platform/player_account.h"
#include "startup/which_save.h"
#include "views/cells/cell_avatar.h"

namespace {
// ---- leaving
// The store changes in one step, and first: a login that outlives it ends at the next start.
void LogOut() {
  constexpr float kFarewell = .5f;  // seconds
  {
    const SaveTogether together(PlayerStore());
    FbController::Instance()->Unlink();
    GoOnWith(UserData::SaveOfNewPlayer(), kFarewell);
  }
  FbController::Instance()->Logout();
}

void AskToLogOut(Action yes, const std::string& note = "The device will reset to default data.") {
  UIManager::Instance()->ShowNotice(
      {.content = Localize("Are you sure you want to log out?") + "\n" + Localize(note) + "\n" + WarningOfLoss(),
       .type = PopupNoticeType::YesNo,
       .isLocalizeContent = false,
       .yes = std::move(yes)});
}

// Nothing that he has achieved ends with this save, unless he wants it so: the store may keep a purchase open for days,
// and the server may never take a copy.
void CopyAndLogOut() {
  const auto copied = [](bool isSaved) {
    if (!isSaved) return AskToLogOut(LogOut, "An error occurred. Please try again later...");
    User().profile.countUncopied > 0 ? CopyAndLogOut() : LogOut();  // a purchase may have been confirmed meanwhile
  };
  ServerCopy::IsWorthwhile() ? ServerCopy::SaveDataToServer(true, BehindWait(copied)) : LogOut();
}

void PrepareToLogOut() {
  InAppPurchaseController::IsAnyOpen() ? AskToLogOut(CopyAndLogOut, InAppPurchaseController::kStillOpen)
                                       : CopyAndLogOut();
}

// ---- the settings' account
class AccountBox : public Component {
public:
  FIELDS(groupNotLinked, btLink, groupLinked, avatar, txName, txId, btCopyId, txBackup, btLogout)

  void OnCreate() override {
    btLink->clicked.Connect(*this, [this] {
      if (!isLinking) Start(Link());
    });
    btCopyId->clicked.Connect(*this, [] {
      ThisDevice().WriteClipboard(Service<PlayerAccount>().GetID());
      UIManager::Instance()->ShowToastMessage("User ID is coppied");
    });
    btLogout->clicked.Connect(*this, [] { AskToLogOut(PrepareToLogOut); });
  }
  void OnEnable() override { Refresh(); }

  // Nothing is linked before all of it is, so ending the login undoes all.
  void OnDisable() override {
    if (!isLinking) return;
    EndLinking();
    FbController::Instance()->EndLogin();
  }

private:
  Ref<Object> groupNotLinked, groupLinked;
  Ref<Button> btLink, btCopyId, btLogout;
  Ref<CellAvatar> avatar;
  Ref<Text> txName, txId, txBackup;
  bool isLinking = false;

  void Refresh() {
    const PlayerAccount& account = Service<PlayerAccount>();
    groupLinked->SetShown(account.IsLoggedIn());
    groupNotLinked->SetShown(!account.IsLoggedIn());
    if (!account.IsLoggedIn()) return;
    const Ref<FbController> social = FbController::Instance();
    avatar->SetInfo({.playerId = account.GetID()});
    txName->text = social && social->LoggedInUserInfo() ? social->LoggedInUserInfo()->name : "";
    txId->text = account.GetID();
    txBackup->text = User().profile.GetNoteBackup() + "\n" + Localize("Game data is backed up to server once a day.");
  }

  Routine Link();
  Routine Upload(std::string there);  // in the place of that copy
  void AskAbout(const std::string& there);
  void FailToLink(const std::string& step);
  void EndLinking();
};
COMPONENT(AccountBox)

class DeletesAccount : public Component {
public:
  void OnCreate() override { object.Get<Button>().clicked.Connect(*this, Ask); }

private:
  static void Ask();
};
COMPONENT(DeletesAccount)
}  // namespace

// ---- linking
Routine AccountBox::Link() {
  isLinking = true;
  FbController::Instance()->EndLogin();
  UIManager::Instance()->ShowWaiting(true);
  const Answer<bool> social, server;
  FbController::Instance()->LoginWithReadPermission([social](bool isLoggedIn) { social.Give(isLoggedIn); });
  if (!co_await social) co_return FailToLink("01");

  DBService::Instance()->AuthenWithFacebook(Service<SocialLogin>().GetTokenFb(),
                                            [server](const auto& user) { server.Give(user.has_value()); });
  if (!co_await server) co_return FailToLink("02");

  const Answer<std::optional<std::string>> copy;  // none: no answer; empty: the account is new
  DBService::Instance()->dbUser.GetUserData([copy](bool isSuccess, const std::string& wholeSave) {
    copy.Give(isSuccess ? std::optional(wholeSave) : std::nullopt);
  });
  const std::optional<std::string> wholeSave = co_await copy;
  if (!wholeSave) co_return FailToLink("03");
  if (!wholeSave->empty() && !UserData::IsSave(*wholeSave))
    FailToLink("06");
  else if (ServerCopy::HasGrownFrom(*wholeSave))
    co_await Upload(*wholeSave);
  else if (!Guarded("the question whether to switch", [&] { AskAbout(*wholeSave); })) {
    FailToLink("07");
    object.FindAbove<BaseUI>()->Close();
  }
}

Routine AccountBox::Upload(std::string there) {
  const Answer<bool> copy;
  ServerCopy::Send(there, [copy](bool isSaved) { copy.Give(isSaved); });
  if (!co_await copy) co_return FailToLink("05");
  EndLinking();
  const SaveTogether together(PlayerStore());
  FbController::Instance()->SaveLoggedInUserInfo();
  User().ChangeByItself([] {
    User().profile.ChangeAvatar(0);  // his picture from the network
    User().profile.SaveTimeBackUpToServer();
  });
  PostEvent(EventID::ChangeAvatar);  // also when it was 0 already: now there is a picture
  PostEvent(EventID::LinkFacebookDone);
  UIManager::Instance()->ShowToastMessage("Save data to Facebook done");
  Refresh();
}

void AccountBox::AskAbout(const std::string& there) {
  const auto cancel = [self = Ref(*this)] {
    if (!self || !self->isLinking) return;
    self->EndLinking();
    FbController::Instance()->EndLogin();
    self->Refresh();
  };
  const auto keep = [self = Ref(*this), there] {
    if (!self || !self->isLinking) return;
    UIManager::Instance()->ShowWaiting(true);
    self->Start(self->Upload(there));
  };
  const auto change = [self = Ref(*this), there] {
    if (!self || !self->isLinking) return;
    self->EndLinking();
    const SaveTogether together(PlayerStore());
    FbController::Instance()->SaveLoggedInUserInfo();
    GoOnWith(WithOwnPurchases(there));
  };
  UIManager::Instance()->ShowWaiting(false);
  AskWhichSave(there, {.accounts = change, .devices = keep, .neither = cancel});
}

void AccountBox::FailToLink(const std::string& step) {
  EndLinking();
  FbController::Instance()->EndLogin();
  Refresh();
  UIManager::Instance()->ShowToastMessage(Localize("An error occurred. Please try again later...(EC{0})", step), false);
}

void AccountBox::EndLinking() {
  isLinking = false;
  UIManager::Instance()->ShowWaiting(false);
}

// Who is told late has gone on playing: he keeps his save, which is no account's any more.
void DeleteAccount() {
  const DoneCallback answered = BehindWait([](bool isDeleted) {
    isDeleted ? LogOut() : UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
  });
  DBService::Instance()->dbUser.DeleteAccount([answered, save = UserData::countReplaced](bool isDeleted) {
    answered(isDeleted);
    if (isDeleted && save == UserData::countReplaced) FbController::Instance()->Logout();
  });
}

void DeletesAccount::Ask() {
  UIManager::Instance()->ShowNotice(
      {.content = "Are you sure to delete your account?", .type = PopupNoticeType::YesNo, .yes = DeleteAccount});
}
