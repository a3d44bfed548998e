#include "home/campaign/star_chest.h"

#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/reward.h"

COMPONENT(ChestStarCampaign)

namespace {
void TellContent(const RewardData& reward) {
  const RewardData shown = reward.AsShown();
  UIManager::Instance()->ShowTooltips(Format("{0} x{1}", shown.GetTitle(true), ToShortString(shown.quantity)));
}
}  // namespace

void ChestStarCampaign::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const Action now = tapped;  // it may load the chest anew
    now();
  });
}

void ChestStarCampaign::Load(int starsNeeded, const RewardData& reward, ChestState state, Action open) {
  const bool isReady = state == ChestState::READY;
  txStar->text = std::to_string(starsNeeded);
  chest->isGrey = state == ChestState::OPENED;
  glow->SetShown(isReady);
  notify->SetShown(isReady);
  objClaimed->SetShown(state == ChestState::OPENED);
  tapped = isReady ? std::move(open) : [reward] { TellContent(reward); };
}
