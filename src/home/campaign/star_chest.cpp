#include "home/campaign/star_chest.h"

COMPONENT(ChestStarCampaign)

void ChestStarCampaign::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const Action now = tapped;  // it may load the chest anew
    now();
  });
}

void ChestStarCampaign::Load(int starsNeeded, ChestState state, Action open) {
  const bool isReady = state == ChestState::READY;
  txStar->text = std::to_string(starsNeeded);
  chest->isGrey = state == ChestState::OPENED;
  glow->SetShown(isReady);
  notify->SetShown(isReady);
  objClaimed->SetShown(state == ChestState::OPENED);
  tapped = std::move(open);
}
