#include "core/ui/tells_on_tap.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

COMPONENT(TellsOnTap)

Signal<>& TapsOnAllOf(Object& object) {
  if (const Ref<Visual> ground = object.Find<Visual>()) ground->catchesTaps = true;
  return object.Get<Button>().clicked;
}

void TellsOnTap::OnCreate() {
  TapsOnAllOf(object).Connect(*this, [this] {
    const std::string head = title.empty() ? "" : Format("<color=gold>{0}</color>\n", Localize(title));
    UIManager::Instance()->ShowTooltips(head + Localize(text), TextAlign::CENTER);
  });
}
