#include "core/ui/tells_on_tap.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

COMPONENT(TellsOnTap)

Signal<>& TapsOnAllOf(Object& object) {
  if (const Ref<Visual> ground = object.Find<Visual>()) ground->catchesTaps = true;
  return object.Get<Button>().clicked;
}

void TellsOnTap::OnCreate() {
  TapsOnAllOf(object).Connect(*this,
                              [this] { UIManager::Instance()->ShowTooltips(Localize(text), TextAlign::CENTER); });
}
