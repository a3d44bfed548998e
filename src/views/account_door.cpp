#include "views/account_door.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "core/ui/ui_manager.h"
#include "startup/net/db_service.h"
#include "startup/outside/fb_controller.h"

void LinkAccount(const Action& then) {
  OpenUI<BaseUI>(UIKey::SETTINGS, [then](BaseUI& settings) {
    settings.object.Part("textTitle").Get<Text>().text = Localize("Link account");
    for (const char* other : {"sounds", "buttons", "txVersion"}) settings.object.Part("content").Part(other).Hide();
    Listen(EventID::LinkFacebookDone, settings, [&settings, then] {
      settings.Close();
      if (then) then();
    });
  });
}

void WithAccount(const Action& then) {
  if (!FbController::IsLinked()) return LinkAccount([then] { WithAccount(then); });
  if (DBService::IsLoginSuccess()) return then();
  UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
}

namespace {
// Stands where a screen would show the player's own rank. That screen waits behind the settings, and looks for him
// anew. Nobody links an account that he has linked already: then it's the server that can't be reached.
class AccountNote : public Component {
public:
  FIELDS(notLinked, notReached, btLinkAccount)
  void OnCreate() override {
    btLinkAccount->clicked.Connect(*this, [] { LinkAccount(); });
  }
  void OnEnable() override {
    notLinked->SetShown(!FbController::IsLinked());
    notReached->SetShown(FbController::IsLinked());
  }

private:
  Ref<Object> notLinked, notReached;
  Ref<Button> btLinkAccount;
};
COMPONENT(AccountNote)
}  // namespace
