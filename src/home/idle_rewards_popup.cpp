#include "home/idle_rewards_popup.h"

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/cells/cell_reward.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "data/vip_data.h"
#include "startup/localize_manager.h"
#include "startup/platform/mediation_ads.h"

namespace {
class LIdleRewards : public BaseUI {
public:
  FIELDS_OF(BaseUI, groupCell, txTimer, txGoldPerMinute, txExpPerMinute, txTokenPerHour, btnConfirm, btX2)

  void Open(const CampaignStageData& stage);
  void Close() override;
  void OnCreate() override;

private:
  Ref<Cells> groupCell;
  Ref<Text> txTimer, txGoldPerMinute, txExpPerMinute, txTokenPerHour;
  Ref<Button> btnConfirm, btX2;
  std::vector<RewardData> rewards;  // empty once they are claimed

  Routine CountUp();
  void WatchAd();
  void SetCanClaim(bool on);
  void ClaimAfkRewards(int multiplyRewards);
};
COMPONENT(LIdleRewards)

double IdleSeconds() { return GameData::userData.campaign.GetAfkTimeInSeconds(); }
}  // namespace

void OpenIdleRewards() {
  const CampaignStageData* stage = CampaignUtils::CurrentStageData();
  if (!stage) return DebugCustom::LogError("currentStageData NULL");
  OpenUI<LIdleRewards>(UIKey::IDLE_REWARDS, [stage](LIdleRewards& popup) { popup.Open(*stage); },
                       {.isBackable = false});
}

void LIdleRewards::OnCreate() {
  btnConfirm->clicked.Connect(*this, [this] { ClaimAfkRewards(1); });
  btX2->clicked.Connect(*this, [this] { WatchAd(); });
}

// The time counts on until the rewards are claimed: who leaves the game now finds them again.
void LIdleRewards::Open(const CampaignStageData& stage) {
  rewards = stage.GetIdleRewards(int(IdleSeconds() / 60));
  groupCell->Show<CellReward>(rewards, [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  txGoldPerMinute->text = Localize("{0}/min", stage.goldPerMinute);
  txExpPerMinute->text = Localize("{0}/min", stage.expAccountPerMinute);
  txTokenPerHour->text = Localize("{0}/h", stage.tokenPerHour);
  btX2->object.SetShown(VipUtils::GetCurrentVipLevel() <= 0);
  Start(CountUp());
}

Routine LIdleRewards::CountUp() {
  while (true) {
    txTimer->text = GetFormattedTimerShort(TimeSpan::OfSeconds(IdleSeconds()));
    co_await Seconds(0.5f);
  }
}

void LIdleRewards::WatchAd() {
  SetCanClaim(false);
  MediationAds::Instance()->ShowRewardedVideoAd("rewarded_x2_idle_rewards", [self = Ref(*this)](ShowResult result) {
    if (result == ShowResult::Failed) UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    if (!self) return;
    self->SetCanClaim(true);
    if (result == ShowResult::Finished) self->ClaimAfkRewards(2);
  });
}

void LIdleRewards::SetCanClaim(bool on) {
  btnConfirm->SetInteractable(on);
  btX2->SetInteractable(on);
}

void LIdleRewards::ClaimAfkRewards(int multiplyRewards) {
  constexpr float kAfterClosing = 0.3f;
  if (rewards.empty()) return;
  std::vector<RewardData> claimed = std::exchange(rewards, {});
  for (RewardData& reward : claimed)
    if (reward.type == ItemType::GOLD || reward.type == ItemType::TOKEN_LEVEL_UP) reward.quantity *= multiplyRewards;

  GameData::userData.campaign.ResetAfkTime();
  const std::vector<RewardData> received = ItemUtils::Receive(claimed, "idle_rewards");
  PostEvent(EventID::CollectIdleRewards);
  GameData::userData.Save(true);  // the clock and what it paid, together
  Close();
  UIManager::Instance()->After(kAfterClosing, [received] { ShowRewards(received); });
}

void LIdleRewards::Close() {
  BaseUI::Close();
  PostEvent(EventID::ClosePopupIdleRewards);
}
