// The talents and their points.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserAbilityData : public BaseUserData {
public:
  FIELDS()
};
