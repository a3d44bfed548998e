// Three reels. Each spin may bring stars, and stars bring rewards.
#pragma once
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "core/saved_id.h"
#include "data/records/user_event_base.h"

class UserEventSlotMachine : public UserEventOf<UserEventSlotMachine, GameEvent::LUCKY_MACHINE> {
public:
  static constexpr int STARTING_TICKETS = 3;
  ProtectedInt stars;
  ProtectedInt items = STARTING_TICKETS;   // tickets
  std::vector<SavedId> claimedStarReward;  // milestones by index
  FIELDS_OF(UserEventOf, stars, items, claimedStarReward)

private:
  ProtectedInt* CounterOf(ItemType type) override {
    return type == ItemType::EVENT_SLOT_MACHINE_TICKET ? &items : nullptr;
  }
};
