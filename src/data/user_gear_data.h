// The player's gears.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

// The gears record, which UserData keeps under the key "data_user_gears".
class UserGearData : public BaseUserData {
public:
  FIELDS()
};
