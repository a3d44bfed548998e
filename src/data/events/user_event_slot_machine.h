// Three reels. Each spin may bring stars, and stars bring rewards.
#pragma once
#include "core/ids/game_event.h"
#include "core/saved_id.h"
#include "data/events/user_event_base.h"

class UserEventSlotMachine : public UserEventBase {
public:
  GameEvent GetEventID() const override { return GameEvent::LUCKY_MACHINE; }

  static constexpr int STARTING_TICKETS = 3;
  ProtectedInt stars;
  ProtectedInt items = STARTING_TICKETS;   // tickets
  std::vector<SavedId> claimedStarReward;  // milestones by index
  FIELDS_OF(UserEventBase, stars, items, claimedStarReward)

private:
  void Reset() override { Renew(*this); }
};
