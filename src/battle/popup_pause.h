// The battle stands still while this is open. However it closes, the battle goes on.
#pragma once
#include "core/ui/base_ui.h"

class PausableBattle;

class PopupPause : public BaseUI {
public:
  void Open(PausableBattle& paused);
  void Close() override;

  FIELDS_OF(BaseUI, toggleSfx, toggleMusic, btHome, btReplay, btResume)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Toggle> toggleSfx, toggleMusic;
  Ref<Button> btHome, btReplay, btResume;
  Ref<PausableBattle> mode;
};
