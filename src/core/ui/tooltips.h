// A bubble beside what the finger has tapped. It stays while the finger that called it is held, and goes at the next
// release. That tap reaches whatever it was meant for, also through the bubble.
#pragma once
#include "core/ui/base_ui.h"

class Tooltips : public BaseUI {
public:
  void Show(const std::string& content, TextAlign align);

  FIELDS_OF(BaseUI, bgText, textContent)
  void OnCreate() override;

private:
  Ref<Image> bgText;
  Ref<Text> textContent;
  Ref<Touchable> caller;    // what was tapped
  bool isShowDone = false;  // not while the tap that called it is still being told
  void Place();
};
