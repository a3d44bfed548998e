// The button of something that is claimed once, or as long as there is some: grey while it can't be, gold when it can,
// and a tick in its place afterwards.
//   { "name": "btClaim", "use": "cells/claim_button" }
//   btClaim->Show(StateOfReward(isClaimed, isReady), [this] { Claim(); });
#pragma once
#include "data/reward_state.h"
#include "engine/engine.h"

class ClaimButton : public Component {
public:
  void Show(RewardState state, Action claim);  // `claim` runs on a tap while it is ready, and has to Show again
  bool IsReady() const { return bool(claim); }

  bool hasDot = false;  // while it is ready
  static constexpr char kNothingThere[] = "Nothing to claim now";
  std::string whyOff = kNothingThere;  // English
  FIELDS(hasDot, whyOff, button, objClaimed, objNotify)
  void OnCreate() override;

private:
  Ref<Button> button;
  Ref<Object> objClaimed, objNotify;
  Action claim;
};
