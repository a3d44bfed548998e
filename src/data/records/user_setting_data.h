// What the player has switched on or off.
#pragma once
#include "data/records/base_user_data.h"
#include "engine/base/type_rules.h"

class UserSettingData : public BaseUserData {
public:
  bool isAutoFire = true;  // of the turret, in real-time battles
  bool isNotifyIdle = true;
  bool isX2TurnBased = false;
  FIELDS(isAutoFire, isNotifyIdle, isX2TurnBased)

  void ToggleAutoFire(bool isOn);
  void ToggleNotifyIdle(bool isOn);
  void ToggleX2TurnBased(bool isOn);
};
