// Asks the server while the waiting popup holds the player's fingers:
//   DBService::Instance()->dbGuild.LeaveGuild(BehindWait([](bool isSuccess) { ... }));
#pragma once
#include "core/ui/ui_manager.h"

// Shows the popup now, and gives a callback that hides it before `answered` runs.
template <class Answered>
auto BehindWait(Answered answered) {
  UIManager::Instance()->ShowWaiting(true);
  return [answered = std::move(answered)](const auto&... told) {
    UIManager::Instance()->ShowWaiting(false);
    answered(told...);
  };
}
