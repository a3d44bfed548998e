/*
 * Shows two saves side by side and runs the one action that belongs to the player's answer.
 * AskWhichSave turns a newer game's save away with a notice; otherwise the screen opens, Ask fills
 * both cards, and a card's button leads through a yes/no warning to Answer.
 */
#include "startup/which_save.h"

#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/paid_purchases.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/objects/clock.h"
#include "startup/remote_config_manager.h"

namespace {
// Reads what it shows out of the save's text, so one code fills both cards.
class SaveCard : public Component {
public:
  FIELDS(txName, txLevel, txStage, txGems, txPlayed, btChoose)
  Ref<Button> btChoose;

  void Show(const std::string& wholeSave) {
    const auto profile = ProfileIn(wholeSave);
    txName->text = profile.userName;
    txLevel->text = Localize("Level: {0}", profile.GetAccountLevel());
    const int stage = RecordIn<UserCampaignData>(wholeSave, "/campaign").currentStageId;
    txStage->text = Localize("Stage {0}", CampaignUtils::GetStageNameId(stage));
    txGems->text = Format("{0:n0}", int(RecordIn<UserItemData>(wholeSave, "/items").gem));
    const DateTime last = std::max(LastPlayedIn(wholeSave), profile.firstTimeLogin);
    // A device clock that lags behind the save would give a negative span: played at 10:05 and now
    // 10:00 counts as one second ago.
    txPlayed->text = TimeAgo(std::max(MasterInfo::GetCurrentDateTime() - last, TimeSpan::OfSeconds(1)));
  }

private:
  Ref<Text> txName, txLevel, txStage, txGems, txPlayed;
};
COMPONENT(SaveCard)

class LWhichSave : public BaseUI {
public:
  FIELDS_OF(BaseUI, account, device)

  void OnCreate() override {
    // Each button warns of losing the other card's save.
    account->btChoose->clicked.Connect(*this, [this] {
      Confirm("The save on this device will be lost for good. Are you sure?", &SaveChoice::accounts);
    });
    device->btChoose->clicked.Connect(
        *this, [this] { Confirm("Your account's save will be lost for good. Are you sure?", &SaveChoice::devices); });
  }
  void Back() override { Answer(&SaveChoice::neither); }

  void Ask(const std::string& ofAccount, const SaveChoice& answers) {
    choice = answers;
    account->Show(ofAccount);
    device->Show(User().GetJsonUserData());
  }

private:
  Ref<SaveCard> account, device;
  SaveChoice choice;
  bool isAnswered = false;

  // `answer` is a pointer to a member: it names which action of `choice` to run.
  void Confirm(const char* loss, Action SaveChoice::* answer) {
    UIManager::Instance()->ShowNotice(
        {.content = loss, .type = PopupNoticeType::YesNo, .yes = WhileOpen(*this, [this, answer] { Answer(answer); })});
  }
  void Answer(Action SaveChoice::* answer) {
    // The first call finds false and goes on. Later ones find true and stop, so a second tap or a
    // late Back can't run another action.
    if (std::exchange(isAnswered, true)) return;
    // Copied before Close, so that the call needs nothing of the closed screen.
    const Action chosen = choice.*answer;
    Close();
    chosen();
  }
};
COMPONENT(LWhichSave)
}  // namespace

// Both comparisons take the account's save as it came, before the gifts are added.
std::string WithOwnPurchases(const std::string& ofAccount) {
  const std::string own = User().GetJsonUserData();
  return WithOwed(WithGiftsOf(own, ofAccount), PaidOnlyIn(own, ofAccount));
}

void AskWhichSave(const std::string& ofAccount, const SaveChoice& choice) {
  if (!IsOfNewerGame(ofAccount))
    return OpenUI<LWhichSave>(UIKey::WHICH_SAVE, [=](LWhichSave& screen) { screen.Ask(ofAccount, choice); });
  // No and closing both run `neither`; yes runs none of the caller's actions.
  UIManager::Instance()->ShowNotice(
      {.content = "Your account's save is from a newer version of the game. Update the game to continue with it.",
       .type = PopupNoticeType::YesNo,
       .isUnasked = true,
       .labelYes = LabelForUpdate(),
       .yes = LeaveForUpdate,
       .no = choice.neither,
       .close = choice.neither});
}

// Goes past Answer, so not even `neither` runs.
void CloseWhichSave() {
  if (LWhichSave* question = FindShown<LWhichSave>()) question->Close();
}
