// Squares that are opened for medals. One of them hides the board's ultimate reward.
#pragma once
#include "core/ids/game_event.h"
#include "core/saved_id.h"
#include "data/events/user_event_base.h"

class UserEventTreasureHunt : public UserEventBase {
public:
  GameEvent GetEventID() const override { return GameEvent::TREASURE_HUNT_6X6; }

  void ResetBoard() {
    ultimateRewardIndex = -1;
    claimedRewards.clear();
  }

  static constexpr int STARTING_MEDALS = 10;
  ProtectedInt items = STARTING_MEDALS;  // medals
  int ultimateRewardIndex = 0;           // -1: no board is set up
  OrderedMap<int, int> ultimateClaimed;  // times by index, in this run
  IdMap<int> claimedRewards;             // what was found, by square of this board
  FIELDS_OF(UserEventBase, items, ultimateRewardIndex, ultimateClaimed, claimedRewards)

private:
  void Reset() override {
    Renew(*this);
    ResetBoard();
  }
};
