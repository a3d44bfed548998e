// How far the player has come on the maps, and the idle rewards that wait there.
#pragma once
#include "data/base_user_data.h"
#include "engine/base/type_rules.h"

class UserCampaignData : public BaseUserData {
public:
  int currentStageId = 101;  // the one to be won next
  FIELDS(currentStageId)
};
