#include "challenge/challenge_banner.h"

#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "views/unlock_toast.h"

void ChallengeBanner::OnCreate() {
  btPlay->clicked.Connect(*this, [this] { Play(); });
  objLocked->Get<Button>().clicked.Connect(*this, [this] { CheckUnlocked(CampaignUtils::GetUnlockStage(type)); });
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
