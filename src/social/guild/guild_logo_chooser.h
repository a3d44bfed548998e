// Chooses a guild's logo.
#pragma once
#include "core/ui/base_ui.h"

class PopupChangeGuildLogo : public BaseUI {
public:
  void Open(int logo, std::function<void(int logoId)> confirmed);  // it closes when he has confirmed

  FIELDS_OF(BaseUI, bigImage, elements, btConfirm)
  void OnCreate() override;

private:
  Ref<Image> bigImage;
  Ref<Cells> elements;
  Ref<Button> btConfirm;
  int logoId = 0;
  std::function<void(int)> actionConfirm;

  void Choose(int logo);
};
