#include "data/records/user_setting_data.h"

#include "data/modes/dynamic_value.h"

void UserSettingData::ToggleAutoFire(bool isOn) {
  isAutoFire = isOn;
  DynamicValue::Instance().isAutoFire = isOn;  // battles ask there
  isDataChanged = true;
}

void UserSettingData::ToggleNotifyIdle(bool isOn) {
  isNotifyIdle = isOn;
  isDataChanged = true;
}

void UserSettingData::ToggleX2TurnBased(bool isOn) {
  isX2TurnBased = isOn;
  isDataChanged = true;
}
