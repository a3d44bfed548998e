// A reward that waits for a count to be reached. Until then a tap tells about it, then one claims it, then none does
// anything.
//   { "name": "milestones", "Row": { "gap": 12 }, "Cells": { "file": "cells/milestone" } }
//   cell.Show(step.rewards, step.requirements, StateOfReward(isClaimed, isReached), [=, this] { Claim(index); });
#pragma once
#include "views/cells/cell_reward.h"
#include "views/claim_button.h"

class CellMilestone : public Component {
public:
  void Show(const RewardData& reward, int requirement, RewardState state, Action claim);

  FIELDS(cellReward, txRequire, objReady, objClaimed, objLocked)
  void OnCreate() override;

private:
  Ref<CellReward> cellReward;
  Ref<Text> txRequire;
  Ref<Object> objReady, objClaimed, objLocked;
  Action claim;
};
