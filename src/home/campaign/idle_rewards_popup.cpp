/*
 * Shows what the idle time has earned and lets the player claim it once, twice after an ad, or
 * several times through the store. OpenIdleRewards looks up the current stage, whose rates are
 * written once, while the rewards, the timer and the bonuses are kept fresh as long as the popup
 * is open. The free claim and the ad both end in Claim. The store buttons only pass on a snapshot
 * of the chest, and the popup closes when CollectIdleRewards is posted.
 */
#include "home/campaign/idle_rewards_popup.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/vip_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_setting_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "home/campaign/idle_products.h"
#include "purchases/store_button.h"
#include "startup/net/server_copy.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"
#include "views/rewarded_ad.h"

namespace {

class LIdleRewards : public BaseUI {
public:
  FIELDS_OF(BaseUI, groupCell, txTimer, txGoldPerMinute, txExpPerMinute, txTokenPerHour, txGoldBonus, txExpBonus,
            txTokenBonus, btnConfirm, btX2, noteVip, aboutSpeed, btX3, btX5, toggleNotify)

  void Open(const CampaignStageData& stage);
  void Close() override;
  void OnCreate() override;

private:
  Ref<Cells> groupCell;
  Ref<Text> txTimer, txGoldPerMinute, txExpPerMinute, txTokenPerHour;
  Ref<Text> txGoldBonus, txExpBonus, txTokenBonus;  // what talents and VIP add to these rates
  Ref<Button> btnConfirm, btX2;
  Ref<Object> noteVip;
  Ref<Text> aboutSpeed;
  Ref<StoreButton> btX3, btX5;
  Ref<Toggle> toggleNotify;

  void ShowBonuses();
  void Claim(int times);
};
COMPONENT(LIdleRewards)
}  // namespace

void OpenIdleRewards() {
  const CampaignStageData* stage = CampaignUtils::CurrentStageData();
  // Without a current stage there are no rates to show, so nothing opens.
  if (!stage) return LogError("currentStageData NULL");
  OpenUI<LIdleRewards>(UIKey::IDLE_REWARDS, [stage](LIdleRewards& popup) { popup.Open(*stage); });
}

void LIdleRewards::OnCreate() {
  btnConfirm->clicked.Connect(*this, [this] { Claim(1); });
  btX2->clicked.Connect(*this, [this] { WatchAdForBonus(*this, "rewarded_x2_idle_rewards", [this] { Claim(2); }); });
  // A function and not a finished text: the chest keeps filling, so it is read when the button
  // asks for it.
  btX3->purpose = btX5->purpose = [] { return ToText(IdleChest::Current()); };
  toggleNotify->changed.Connect(*this, [](bool isOn) { User().settings.ToggleNotifyIdle(isOn); });
  Listen(EventID::CollectIdleRewards, *this, [this] { Close(); });
}

// The time counts on until the rewards are claimed: who leaves the game now finds them again.
void LIdleRewards::Open(const CampaignStageData& stage) {
  // Both are read again each second. This only looks at the rewards; the claim itself takes them.
  Start(EverySecond([this] {
    groupCell->Show<CellReward>(User().campaign.LookAtIdleRewards());
    ShowBonuses();  // his first VIP level may come meanwhile
  }));
  txGoldPerMinute->text = Localize("{0}/min", stage.goldPerMinute);
  txExpPerMinute->text = Localize("{0}/min", stage.expAccountPerMinute);
  txTokenPerHour->text = Localize("{0}/h", stage.tokenPerHour);
  toggleNotify->Set(User().settings.isNotifyIdle);
  Countdown::Show(*txTimer,
                  [] { return GetFormattedTimerShort(TimeSpan::OfSeconds(User().campaign.GetAfkTimeInSeconds())); });
}

void LIdleRewards::ShowBonuses() {
  const IdleBonus bonus = IdleBonus::OfPlayer();
  // A share of 0 is left empty instead of showing a bonus of nothing.
  const auto written = [](float share) { return share > 0 ? "+" + ToStringRate(share) : ""; };
  txGoldBonus->text = written(bonus.gold);
  txExpBonus->text = written(bonus.exp);
  txTokenBonus->text = written(bonus.tokens);
  // At level 0 the ad button shows, from level 1 on the note takes its place; exactly one of the
  // two is visible.
  const bool hasX2 = VipUtils::GetCurrentVipLevel() <= 0;  // its place stays: nobody shall tap a price instead
  btX2->object.SetShown(hasX2);
  noteVip->SetShown(!hasX2);
  const bool isFaster = VipUtils::IsUnlockX2IdleSpeed() || User().profile.IsPremiumMember();
  // At level 0 the VIP hint is always there, even for a premium member who is already faster. From
  // level 1 on the line shows only if the speed is really doubled.
  aboutSpeed->object.SetShown(hasX2 || isFaster);  // he reads it before he buys his first VIP level, too
  aboutSpeed->text = Localize(hasX2 ? "With VIP, higher rates replace x2" : "Idle rewards come twice as fast");
}

// ---- the ways to claim
void LIdleRewards::Claim(int times) {
  constexpr float kAfterClosing = 0.3f;
  // Taps that come while the popup is closing claim nothing.
  if (IsClosing()) return;
  const std::vector<RewardData> received = User().campaign.ClaimIdleRewards(times);
  SaveForOtherPhones();  // the clock and what it has paid, together
  // The UIManager does the waiting and the function has its own copy of the rewards, so neither
  // needs this popup to be still there.
  UIManager::Instance()->After(kAfterClosing, [received] { ShowRewards(received); });
  TutorialController::Next();
}

// The event is posted after the base class has done its part of the closing.
void LIdleRewards::Close() {
  BaseUI::Close();
  PostEvent(EventID::ClosePopupIdleRewards);
}
