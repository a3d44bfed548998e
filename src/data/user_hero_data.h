// The player's heroes, their fragments and outfits.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserHeroData : public BaseUserData {
public:
  FIELDS()
};
