// Arena, dungeon, world boss and the other challenges.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserChallengeData : public BaseUserData {
public:
  FIELDS()
};
