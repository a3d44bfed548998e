// The missions of today and of this week.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserMissionData : public BaseUserData {
public:
  FIELDS()
};
