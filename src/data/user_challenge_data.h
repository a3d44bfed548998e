// Arena, dungeon, world boss and the other challenges.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserChallengeData : public BaseUserData {
public:
  FIELDS()

  void CheckArena() {}  // after loading: a match that was left counts as lost
};
