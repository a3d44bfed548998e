/*
 * Keeps the caller's action only while the state is READY, which is also what IsReady() tests, and
 * answers a refused tap with a toast.
 */
#include "views/claim_button.h"

#include "core/ui/ui_manager.h"

COMPONENT(ClaimButton)

void ClaimButton::OnCreate() {
  button->clicked.Connect(*this, [this] {
    if (const Action asked = claim) asked();  // a copy, because it shows this button anew
  });
  // whyOff is read at the tap, so a reason set after OnCreate() still counts.
  button->refused.Connect(*this, [this] { UIManager::Instance()->ShowToastMessage(whyOff); });
}

void ClaimButton::Show(RewardState state, Action newClaim) {
  const bool isReady = state == RewardState::READY;
  claim = isReady ? std::move(newClaim) : nullptr;
  button->object.SetShown(state != RewardState::CLAIMED);
  button->SetInteractable(isReady);
  objNotify->SetShown(isReady && hasDot);
  objClaimed->SetShown(state == RewardState::CLAIMED);
}
