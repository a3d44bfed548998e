// The button of something that is claimed once, or as long as there is some: grey while it can't be, gold when it can,
// and a tick in its place afterwards.
//   { "name": "btClaim", "use": "cells/claim_button" }
//   btClaim->Show(StateOfReward(isClaimed, isReady), [this] { Claim(); });
#pragma once
#include "data/reward_state.h"
#include "engine/engine.h"

// Any button that has an on and an off look. Off, it is grey and does nothing.
void SetButtonOn(Button& button, bool isOn, const std::string& color = "gold");

class ClaimButton : public Component {
public:
  void Show(RewardState state, Action claim);  // `claim` runs on a tap while it is ready, and has to Show again
  bool IsReady() const { return bool(claim); }

  std::string color = "gold";
  bool hasDot = false;  // while it is ready
  FIELDS(color, hasDot, button, objClaimed, objNotify)
  void OnCreate() override;

private:
  Ref<Button> button;
  Ref<Object> objClaimed, objNotify;
  Action claim;
};
