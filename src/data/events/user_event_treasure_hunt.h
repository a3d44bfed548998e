// Squares that are opened for medals. One of them hides the board's ultimate reward.
#pragma once
#include "core/saved_id.h"
#include "data/events/user_event_base.h"

class UserEventTreasureHunt : public UserEventBase {
public:
  GameEvent GetEventID() const override { return GameEvent::TREASURE_HUNT_6X6; }

  ProtectedInt items = 10;               // medals
  int ultimateRewardIndex = -1;          // -1: no board is set up
  OrderedMap<int, int> ultimateClaimed;  // times by index, in this run
  IdMap<int> claimedRewards;             // what was found, by square of this board
  FIELDS_OF(UserEventBase, items, ultimateRewardIndex, ultimateClaimed, claimedRewards)

private:
  void Reset() override { *this = UserEventTreasureHunt(); }
};
