// The player's turrets and their fragments.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserTurretData : public BaseUserData {
public:
  FIELDS()
};
