// Squares that are opened for medals. One of them hides the board's ultimate reward.
#pragma once
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "core/saved_id.h"
#include "data/records/user_event_base.h"

class UserEventTreasureHunt : public UserEventOf<UserEventTreasureHunt, GameEvent::TREASURE_HUNT_6X6> {
public:
  void ResetBoard() {
    ultimateRewardIndex = -1;
    claimedRewards.clear();
    fragmentHeroes.clear();
  }

  static constexpr int STARTING_MEDALS = 10;
  ProtectedInt items = STARTING_MEDALS;  // medals
  int ultimateRewardIndex = 0;           // -1: no board is set up
  OrderedMap<int, int> ultimateClaimed;  // times by index, in this run
  IdMap<int> claimedRewards;             // what was found, by square of this board
  IdMap<int> fragmentHeroes;             // whose random fragments they were, by square
  FIELDS_OF(UserEventOf, items, ultimateRewardIndex, ultimateClaimed, claimedRewards, fragmentHeroes)

private:
  void Reset() override {
    UserEventOf::Reset();
    ResetBoard();
  }
  ProtectedInt* CounterOf(ItemType type) override {
    return type == ItemType::EVENT_TREASURE_HUNT_MEDAL ? &items : nullptr;
  }
};
