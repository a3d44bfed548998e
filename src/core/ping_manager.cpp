#include "core/ping_manager.h"

#include "core/debug_custom.h"
#include "core/ui/ui_manager.h"
#include "engine/platform/http.h"

COMPONENT(PingManager)

void PingManager::Ask(std::function<void(bool isOnline)> answered) {
  constexpr float kLongest = 5;
  const float patience = std::max(timeout, std::min(2 * LastHttpWait(), kLongest));  // a slow network is one, too
  DebugCustom::Log("Ping: " + defaultUrl);
  SendHttp({.address = defaultUrl, .timeout = patience}, [answered = std::move(answered)](const HttpAnswer& answer) {
    const bool isOnline = answer.failure == HttpFailure::NONE;
    if (!isOnline) UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
    answered(isOnline);
  });
}

void PingManager::CheckPing(Action action) {
  callback = std::move(action);
  UIManager::Instance()->ShowWaiting(true);
  Ask([self = Ref(*this)](bool isOnline) {
    const Action waiting = std::exchange(self->callback, nullptr);
    UIManager::Instance()->ShowWaiting(false);  // before the action, which may begin a wait of its own
    if (isOnline && waiting) waiting();
  });
}
