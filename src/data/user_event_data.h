// The timed events and what the player did in them.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserEventData : public BaseUserData {
public:
  FIELDS()

  void CheckDataTime() {}  // once the server's time and schedules are known
};
