// Fingers reach nothing while the game waits for a server or a screen. Only a long wait shows itself.
#pragma once
#include "core/ui/base_ui.h"

class PopupWaiting : public BaseUI {
public:
  static constexpr float kUnseen = 1.5f;
  static constexpr int kTimeOut = 20;  // seconds until it gives up, from when it can be seen

  void Show(int timeOut = kTimeOut);
  void Close() override { object.Hide(); }

  FIELDS_OF(BaseUI, panel)

private:
  Ref<Object> panel;
};
