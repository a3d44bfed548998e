// Shows what opened chests held: heroes as cards to turn over, many gemstones as they leap out of the chest, the rest
// in the popup. All of it is the player's already.
//   ShowOpenedChests({ChestDetailType::GEARS, 10, rewards});
#pragma once
#include "core/ids/chests.h"
#include "core/ui/base_ui.h"
#include "data/reward.h"

struct OpenedChests {
  ChestDetailType chest = ChestDetailType::DELUXE;
  int times = 1;
  std::vector<RewardData> rewards;
};

class OpenedChestsScreen : public BaseUI {
public:
  virtual void Open(const OpenedChests& opened) = 0;
};

void ShowOpenedChests(const OpenedChests& opened);
