// The achievements and how far each has come.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserAchievementData : public BaseUserData {
public:
  FIELDS()
};
