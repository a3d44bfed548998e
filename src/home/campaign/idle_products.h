// The idle rewards several times over, for money.
#pragma once
#include "data/reward.h"
#include "engine/base/date_time.h"

// What such a purchase is for: the chest as the buyer saw it.
struct IdleChest {
  static IdleChest Current();

  DateTime from, until;  // the idle time that has filled it
  std::vector<RewardData> rewards;
  FIELDS(from, until, rewards)
};
