// Gold, gems and everything else that is only counted.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserItemData : public BaseUserData {
public:
  FIELDS()
};
