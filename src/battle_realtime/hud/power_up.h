// Before some battles: a video makes all units stronger for this one. However it closes, the battle begins.
//   OpenUI<LPowerUp>(UIKey::POWER_UP, [this](LPowerUp& offer) { offer.Open([this] { StartWaves(); }); });
#pragma once
#include "core/ui/base_ui.h"

class LPowerUp : public BaseUI {
public:
  void Open(Action actionConfirm);
  void Close() override;

  FIELDS_OF(BaseUI, btStartNormally, btWatchAdsPowerUp, txDescription)
  void OnCreate() override;

private:
  Ref<Button> btStartNormally, btWatchAdsPowerUp;
  Ref<Text> txDescription;
  Action confirmed;
};
