// The back key of a screen whose popups are its own children.
//   void Back() override { if (!CloseFirstShown({popupShop, popupGuide})) Close(); }
#pragma once
#include "core/ui/base_ui.h"

// False: none of them shows.
inline bool CloseFirstShown(const std::vector<Ref<BaseUI>>& popups) {
  for (const Ref<BaseUI>& popup : popups)
    if (popup->object.Shown()) return popup->Close(), true;
  return false;
}
