// The player's artifacts.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

// Adds no fields of its own to what BaseUserData brings.
class UserArtifactData : public BaseUserData {
public:
  FIELDS()
};
