// What a VIP level brings for good: a row for each benefit, with its figure at the end.
#pragma once
#include "engine/engine.h"

struct VipBenefit {  // in the player's language
  std::string what, howMuch;
  bool isNew = false;   // the level that he had before lacks it
  bool isNote = false;  // tells more of those above it
};
std::vector<VipBenefit> ListVipBenefits(int vipLevel, int levelBefore);
void ShowVipBenefits(Cells& rows, int vipLevel, int levelBefore, float width = 592);  // of cells/vip_benefit
