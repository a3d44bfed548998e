// The maze of this month.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserModeMazeData : public BaseUserData {
public:
  FIELDS()
};
