#include "core/ui/tells_on_tap.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

COMPONENT(TellsOnTap)

void TellsOnTap::OnCreate() {
  object.Get<Button>().clicked.Connect(
      *this, [this] { UIManager::Instance()->ShowTooltips(Localize(text), TextAlign::CENTER); });
}
