// One step of a pass: what everybody gets, what its buyers get besides, and one button for both.
//   { "name": "rows", "Column": {}, "Scroll": { "size": [660, 840] }, "Cells": { "file": "cells/pass_row" } }
#pragma once
#include "views/cells/cell_reward.h"
#include "views/claim_button.h"

struct PassStep {
  int number = 0;  // the day or level
  std::vector<RewardData> free, paid;
  bool isReached = false, isBought = false;
  bool isFreeClaimed = false, isPaidClaimed = false;
  bool waitsForOthers = false;  // those before it are claimed first
  std::string whyNotReached = "Not reached yet";
  Action claim;
  Action buyPass;  // offered once only the paid side is left
};

class PassRow : public Component {
public:
  void Show(const PassStep& step);

  FIELDS(txDay, cellFree, cellPaid, btClaim, btClaimMore)
  void OnCreate() override;

private:
  Ref<Text> txDay;
  Ref<Cells> cellFree, cellPaid;
  Ref<ClaimButton> btClaim;
  Ref<Button> btClaimMore;
  Action buyPass;
};

// Where the player stands in his pass comes into the middle of its list. From OnEnable at the frame's end, when the
// list has its size.
void ScrollToStep(Cells& rows, int index);
