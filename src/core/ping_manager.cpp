#include "core/ping_manager.h"

#include "core/debug_custom.h"
#include "core/ui/ui_manager.h"
#include "engine/platform/http.h"

COMPONENT(PingManager)

void PingManager::CheckPing(Action action) {
  callback = std::move(action);
  DebugCustom::Log("Ping: " + defaultUrl);
  UIManager::Instance()->ShowWaiting(true);
  SendHttp({.address = defaultUrl, .timeout = timeout}, [self = Ref(*this)](const HttpAnswer& answer) {
    const Action waiting = std::exchange(self->callback, nullptr);
    UIManager::Instance()->ShowWaiting(false);  // before the action, which may begin a wait of its own
    if (answer.failure != HttpFailure::NONE)
      UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
    else if (waiting)
      waiting();
  });
}
