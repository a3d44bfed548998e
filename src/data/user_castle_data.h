// The levels of the player's castle.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserCastleData : public BaseUserData {
public:
  FIELDS()
};
