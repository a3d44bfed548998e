// The player's account in the settings. Linked to his account at the social network, his save has a copy on the game
// server and follows him to any phone.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/platform/device.h"
#include "engine/platform/keeping.h"
#include "engine/platform/store.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/new_save.h"
#include "startup/outside/account_code.h"
#include "startup/outside/fb_controller.h"
#include "startup/outside/player_account.h"
#include "startup/which_save.h"
#include "views/cells/cell_avatar.h"
#include "views/notice_of_code.h"

namespace {
// ---- leaving
// The store changes in one step, and first: a login that outlives it ends at the next start.
void LogOut() {
  constexpr float kFarewell = .5f;  // seconds
  {
    const SaveTogether together(PlayerStore());
    InAppPurchaseController::LeaveOrders();
    FbController::Instance()->Unlink();
    GoOnWith(UserData::SaveOfNewPlayer(), kFarewell);
  }
  FbController::Instance()->Logout();
}

void AskToLogOut(Action yes, const std::string& note = "The device will reset to default data.") {
  const std::string wayBack = FbController::WayBack();
  UIManager::Instance()->ShowNotice({.content = Localize("Are you sure you want to log out?") + "\n" + Localize(note) +
                                                "\n" + WarningOfLoss() + (wayBack.empty() ? "" : "\n" + wayBack),
                                     .type = PopupNoticeType::YesNo,
                                     .isLocalizeContent = false,
                                     .yes = std::move(yes)});
}

// Nothing that he has achieved ends with this save, unless he wants it so: the store may keep a purchase open for days,
// and the server may never take a copy.
void CopyAndLogOut() {
  const auto copied = [](bool isSaved) {
    if (ServerCopy::IsOfOtherPhone()) {  // it has written since
      if (ServerCopy::IsAllThere()) return LogOut();
      if (ServerCopy::OvertakeOtherPhone()) return CopyAndLogOut();
      // What was won here would be lost: at home he is asked which save to go on with.
      return PostEvent(EventID::ReloadSceneLogin);
    }
    if (!isSaved) return AskToLogOut(LogOut, "An error occurred. Please try again later...");
    User().profile.countUncopied > 0 ? CopyAndLogOut() : LogOut();  // a purchase may have been confirmed meanwhile
  };
  ServerCopy::LookAnew();
  ServerCopy::IsWorthwhile() ? ServerCopy::SaveDataToServer(true, BehindWait(copied)) : LogOut();
}

void PrepareToLogOut() {
  InAppPurchaseController::IsAnyOpen() ? AskToLogOut(CopyAndLogOut, InAppPurchaseController::kStillOpen)
                                       : CopyAndLogOut();
}

// ---- what becomes of his progress
std::string NoteWithoutServer() {
  const Keeping keeping = KeepingHere();
  if (keeping == Keeping::FOR_GOOD) return Localize("Your progress stays on this device.");
  if (keeping == Keeping::A_WEEK) return Localize("This browser may delete your progress after a week without play.");
  return Localize(
      "This browser may delete your progress after a week without play. Put on your home screen, the game begins anew, "
      "but deletes nothing.");
}

std::string NoteOnLinking() {
  if (!Service<SocialLogin>().IsKnownEverywhere())
    return Localize("You need an account for the chat, the arena and guilds.") + "\n" + NoteWithoutServer();
  return Localize(KeepingHere() == Keeping::FOR_GOOD ? "Link an account to keep your progress safe and play on any "
                                                       "phone. You also need one for the chat, the arena "
                                                       "and guilds."
                                                     : "Link an account: after a week without play this browser may "
                                                       "delete your progress. You also need one for the "
                                                       "chat, the arena and guilds.");
}

// An account that has a save already was found by its code.
void NoteThatHeKnowsCode() { PlayerStore().Set(FbController::kToldOfCode, 1); }

// ---- the settings' account
class AccountBox : public Component {
public:
  FIELDS(groupNotLinked, note, btLink, btHasCode, groupLinked, avatar, txName, txId, btCopyId, groupCode, txCode,
         btCopyCode, txBackup, btLogout)

  void OnCreate() override {
    Listen(EventID::ChangeName, *this, [this] { Refresh(); });
    btLink->clicked.Connect(*this, [this] { BeginToLink(); });
    btHasCode->clicked.Connect(*this, [this] { GiveUpLinking(); });
    groupCode->Get<Button>().clicked.Connect(*this, [this] {
      isCodeShown = !isCodeShown;
      Refresh();
    });
    btCopyCode->clicked.Connect(*this, [] { CopyCode(); });
    btCopyId->clicked.Connect(*this, [] {
      ThisDevice().WriteClipboard(Service<PlayerAccount>().GetID());
      UIManager::Instance()->ShowToastMessage("User ID is coppied");
    });
    btLogout->clicked.Connect(*this, [] { AskToLogOut(PrepareToLogOut); });
  }
  void OnEnable() override {
    isCodeShown = false;
    Refresh();
  }

  void BeginToLink(const std::string& code = "") {  // of an account that was linked before; else a new one is made
    GiveUpLinking();
    Start(Link(code));
  }

  // Nothing is linked before all of it is, so ending the login undoes all.
  void OnDisable() override {
    if (!isLinking) return;
    EndLinking();
    FbController::Instance()->EndLogin();
  }

private:
  Ref<Object> groupNotLinked, groupLinked, groupCode;
  Ref<Button> btLink, btHasCode, btCopyId, btCopyCode, btLogout;
  Ref<CellAvatar> avatar;
  Ref<Text> note, txName, txId, txCode, txBackup;
  bool isLinking = false;
  bool isCodeShown = false;  // only when he asks: others may look on

  static bool HasPicture() { return Service<SocialLogin>().Code().empty(); }  // from his network; a code has none

  void Refresh() {
    const PlayerAccount& account = Service<PlayerAccount>();
    const SocialLogin& network = Service<SocialLogin>();
    const bool isLinked = account.IsLoggedIn() || !network.Code().empty();  // linking anew would drop his code
    groupLinked->SetShown(isLinked);
    groupNotLinked->SetShown(!isLinked);
    btHasCode->object.SetShown(network.IsKnownEverywhere());
    note->text = NoteOnLinking();
    if (!isLinked) return;
    const Ref<FbController> social = FbController::Instance();
    HasPicture() ? avatar->SetInfo({.playerId = account.GetID()}) : avatar->SetInfoLocalPlayer();
    const std::string name = social && social->LoggedInUserInfo() ? social->LoggedInUserInfo()->name : "";
    txName->text = name.empty() ? User().profile.userName : name;
    txId->text = account.GetID();
    for (Object* ofCode : {groupCode.Get(), &btCopyCode->object}) ofCode->SetShown(!network.Code().empty());
    txCode->text = isCodeShown ? network.Code() : "••••-••••-••••-••••";
    if (network.Code().empty()) txBackup->object.position.y = 0;  // else the code stands above it
    txBackup->text = network.IsKnownEverywhere() ? User().profile.GetNoteBackup() + "\n" +
                                                       Localize("Game data is backed up to server once a day.")
                                                 : NoteWithoutServer();
  }

  void GiveUpLinking() {  // a try for which he waits no longer: else he couldn't reach the buttons
    if (!isLinking) return;
    StopRoutines();
    UndoLinking();
  }
  Routine Link(std::string code);
  Routine Upload(std::string there);  // in the place of that copy
  void AskAbout(const std::string& there);
  void GoOnWithAccount(const std::string& there);
  void FailToLink(const std::string& step);
  void TellOfUnknownCode();
  void UndoLinking();
  void EndLinking();
};
COMPONENT(AccountBox)

class LAccountCode : public BaseUI {
public:
  FIELDS_OF(BaseUI, input, btConfirm)

  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [this] { Confirm(); });
    input->entered.Connect(*this, [this](const std::string&) { Confirm(); });
  }

private:
  Ref<InputField> input;
  Ref<Button> btConfirm;

  void Confirm() {
    if (IsClosing()) return;
    const std::string code = ReadAccountCode(input->Value());
    if (code.empty())
      return UIManager::Instance()->Refuse("There is a mistake in this code. Please compare it once more.");
    Close();
    if (AccountBox* box = FindShown<AccountBox>()) box->BeginToLink(code);
  }
};
COMPONENT(LAccountCode)

class DeletesAccount : public Component {
public:
  void OnCreate() override { object.Get<Button>().clicked.Connect(*this, Ask); }

private:
  static void Ask();
};
COMPONENT(DeletesAccount)
}  // namespace

// ---- linking
namespace {
bool HasNothingHere() { return User().profile.exp == 0 && !ServerCopy::IsWorthwhile(); }
}  // namespace

Routine AccountBox::Link(std::string code) {
  isLinking = true;
  FbController::Instance()->EndLogin();
  Service<SocialLogin>().ComeBackWith(code);
  UIManager::Instance()->ShowWaiting(true);
  const Answer<bool> social, server;
  FbController::Instance()->LoginWithReadPermission([social](bool isLoggedIn) { social.Give(isLoggedIn); });
  if (!co_await social) co_return FailToLink("01");

  DBService::Instance()->AuthenWithFacebook(
      Service<SocialLogin>().GetTokenFb(), [server](const auto& user) { server.Give(user.has_value()); },
      code.empty() ? AccountMust::NOTHING : AccountMust::EXIST);
  if (!co_await server) co_return DBService::Instance()->isAccountMissing ? TellOfUnknownCode() : FailToLink("02");

  const Answer<std::optional<std::string>> copy;  // none: no answer; empty: the account is new
  DBService::Instance()->dbUser.GetUserData([copy](bool isSuccess, const std::string& wholeSave) {
    copy.Give(isSuccess ? std::optional(wholeSave) : std::nullopt);
  });
  const std::optional<std::string> wholeSave = co_await copy;
  if (!wholeSave) co_return FailToLink("03");
  if (!code.empty() && wholeSave->empty()) co_return TellOfUnknownCode();  // not every server says so at the login
  if (!wholeSave->empty() && !UserData::IsSave(*wholeSave))
    FailToLink("06");
  else if (ServerCopy::HasGrownFrom(*wholeSave))
    co_await Upload(*wholeSave);
  else if (!code.empty() && (ServerCopy::HasGrownInto(*wholeSave) || (HasNothingHere() && !IsOfNewerGame(*wholeSave))))
    GoOnWithAccount(*wholeSave);  // he has asked for it, and there is nothing to choose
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
  if (!there.empty()) NoteThatHeKnowsCode();
  User().ChangeByItself([] {
    if (HasPicture()) User().profile.ChangeAvatar(0);
    User().profile.SaveTimeBackUpToServer();
  });
  PostEvent(EventID::ChangeAvatar);  // also when it was 0 already: now there is a picture
  PostEvent(EventID::LinkFacebookDone);
  Refresh();
  if (const Action tell = NoticeOfCode())
    tell();  // a message would cover it
  else if (Service<SocialLogin>().IsKnownEverywhere())
    UIManager::Instance()->ShowToastMessage("Save data to Facebook done");
}

void AccountBox::AskAbout(const std::string& there) {
  const auto cancel = [self = Ref(*this)] {
    if (self && self->isLinking) self->UndoLinking();
  };
  const auto keep = [self = Ref(*this), there] {
    if (!self || !self->isLinking) return;
    UIManager::Instance()->ShowWaiting(true);
    self->Start(self->Upload(there));
  };
  const auto change = [self = Ref(*this), there] {
    if (self && self->isLinking) self->GoOnWithAccount(there);
  };
  UIManager::Instance()->ShowWaiting(false);
  AskWhichSave(there, {.accounts = change, .devices = keep, .neither = cancel});
}

void AccountBox::GoOnWithAccount(const std::string& there) {
  EndLinking();
  const SaveTogether together(PlayerStore());
  FbController::Instance()->SaveLoggedInUserInfo();
  NoteThatHeKnowsCode();
  GoOnWith(WithOwnPurchases(there));
}

void AccountBox::TellOfUnknownCode() {
  UndoLinking();
  UIManager::Instance()->ShowToastMessage("No account has this code. Please compare it once more.");
}

void AccountBox::FailToLink(const std::string& step) {
  UndoLinking();
  UIManager::Instance()->ShowToastMessage(Localize("An error occurred. Please try again later...(EC{0})", step), false);
}

void AccountBox::UndoLinking() {
  EndLinking();
  FbController::Instance()->EndLogin();
  Refresh();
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
    if (isDeleted && save == UserData::countReplaced) NoteCopyOwner("");  // who would never come back for his purchases
    answered(isDeleted);
    if (isDeleted && save == UserData::countReplaced) FbController::Instance()->Logout();
  });
}

void DeletesAccount::Ask() {
  UIManager::Instance()->ShowNotice(
      {.content = "Are you sure to delete your account?", .type = PopupNoticeType::YesNo, .yes = DeleteAccount});
}
