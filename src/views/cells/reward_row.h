// Rewards side by side. Many stand smaller, or scroll where the layout has a Scroll beside them.
//   { "name": "rewards", "use": "cells/reward_row", "RewardRow": { "width": 620 } }      rewards->Show(offer.rewards);
#pragma once
#include "data/reward.h"
#include "engine/engine.h"

class RewardRow : public Component {
public:
  float Show(const std::vector<RewardData>& rewards);  // tells how wide they are together

  float width = 620;
  FIELDS(width)
};
