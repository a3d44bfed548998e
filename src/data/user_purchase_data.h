// What was bought, and the offers that run.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserPurchaseData : public BaseUserData {
public:
  FIELDS()

  void CheckDataTime() {}  // once the server's time and schedules are known
};
