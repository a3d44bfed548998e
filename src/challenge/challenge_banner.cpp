#include "challenge/challenge_banner.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "views/unlock_toast.h"

void ChallengeBanner::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { TapCard(); });
  btPlay->clicked.Connect(*this, [this] { Play(); });
  objLocked->Get<Button>().clicked.Connect(*this, [this] { CheckUnlocked(CampaignUtils::GetUnlockStage(type)); });
}

// The whole card does what its button does. Where there are two, it tells what they lead to.
void ChallengeBanner::TapCard() {
  std::vector<Ref<Button>> ways = WaysIn();
  std::erase_if(ways, [](const Ref<Button>& way) { return !way->object.Shown(); });
  if (ways.size() == 1) return ways.front()->OnTap({});
  UIManager::Instance()->ShowTooltips(Localize(aboutWays), TextAlign::CENTER);
}

// Its button stays: behind it are a shop and what he has found.
void ChallengeBanner::ShowIfDone() {
  const bool isDone = IsUnlocked() && IsDone();
  btPlay->object.Part("label").SetShown(!isDone);
  btPlay->object.Part("done").SetShown(isDone);
  btPlay->object.Get<Image>().sprite = isDone ? "ui/button?color=heather" : "ui/button?color=gold";
}

bool ChallengeBanner::IsUnlocked() const { return HasReached(CampaignUtils::GetUnlockStage(type)); }

void ChallengeBanner::Refresh() {
  object.SetShown(IsOffered());
  const bool isOpen = IsUnlocked();
  objUnlock->SetShown(isOpen);
  objLocked->SetShown(!isOpen);
  txStageUnlock->text = CampaignUtils::GetMessageUnlockStage(CampaignUtils::GetUnlockStage(type));
  txTime->text = isOpen ? State() : "";
  ShowIfDone();

  const std::optional<Entries> today = Today();
  txEntry->object.SetShown(isOpen && today);
  objNotify->SetShown(isOpen && today && today->IsAnyLeft());
  if (!today) return;
  const int left = std::clamp(today->limit - today->played, 0, today->limit);
  txEntry->text = Format(left > 0 || today->canBuyMore ? "{0}/{1}" : "<color=red>{0}</color>/{1}", left, today->limit);
}
