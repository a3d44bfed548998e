// Two legions. Whichever falls pays the prize that was picked for it, and comes back stronger.
#pragma once
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/user_event_base.h"

class UserEventLegionWar : public UserEventOf<UserEventLegionWar, GameEvent::LEGION_WAR> {
public:
  bool isBattling = false;  // the round's first attack was made, the prizes are fixed
  ProtectedInt roundIndex;
  ProtectedInt horns = 1;
  ProtectedInt totalAttacks, milestoneClaimed;
  ProtectedInt angelLevel = 1, angelCurHp = 10, angelRewardIndex = -1;  // -1: no prize is picked
  ProtectedInt devilLevel = 1, devilCurHp = 10, devilRewardIndex = -1;
  OrderedMap<int, int> rewardClaimed;  // times by prize
  FIELDS_OF(UserEventOf, isBattling, roundIndex, horns, totalAttacks, milestoneClaimed, angelLevel, angelCurHp,
            angelRewardIndex, devilLevel, devilCurHp, devilRewardIndex, rewardClaimed)

private:
  ProtectedInt* CounterOf(ItemType type) override { return type == ItemType::EVENT_LEGION_WAR_ITEM ? &horns : nullptr; }
};
