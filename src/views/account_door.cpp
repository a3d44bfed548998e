#include "views/account_door.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

void LinkAccount(const Action& then) {
  OpenUI<BaseUI>(UIKey::SETTINGS, [then](BaseUI& settings) {
    settings.object.Part("textTitle").Get<Text>().text = Localize("Link account");
    for (const char* other : {"sounds", "buttons", "txVersion"}) settings.object.Part("content").Part(other).Hide();
    if (!then) return;
    Listen(EventID::LinkFacebookDone, settings, [&settings, then] {
      settings.Close();
      then();
    });
  });
}
