#include "views/claim_button.h"

COMPONENT(ClaimButton)

void SetButtonOn(Button& button, bool isOn, const std::string& color) {
  button.SetInteractable(isOn);
  button.object.Get<Image>().sprite = "ui/button?color=" + (isOn ? color : "slate");
}

void ClaimButton::OnCreate() {
  button->clicked.Connect(*this, [this] {
    if (const Action asked = claim) asked();  // a copy, because it shows this button anew
  });
}

void ClaimButton::Show(RewardState state, Action newClaim) {
  const bool isReady = state == RewardState::READY;
  claim = isReady ? std::move(newClaim) : nullptr;
  button->object.SetShown(state != RewardState::CLAIMED);
  SetButtonOn(*button, isReady, color);
  objNotify->SetShown(isReady && hasDot);
  objClaimed->SetShown(state == RewardState::CLAIMED);
}
