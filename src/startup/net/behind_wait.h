// Asks the server while the waiting popup holds the player's fingers:
//   DBService::Instance()->dbGuild.LeaveGuild(BehindWait([](bool isSuccess) { ... }));
// When the popup gives up, whoever asked is told a failure. An answer that comes later finds nobody: the player has
// gone on, and it must neither open nor charge anything.
#pragma once
#include <memory>

#include "core/ui/ui_manager.h"

template <class Answered>
class BehindWait {
public:
  explicit BehindWait(Answered answered) : answered(std::move(answered)) { UIManager::Instance()->ShowWaiting(true); }

  template <class... Told>
  operator std::function<void(Told...)>() const {
    const auto answer = [answered = answered, isTold = std::make_shared<bool>()](Told... told) {
      if (std::exchange(*isTold, true)) return;
      UIManager::Instance()->ShowWaiting(false);
      answered(told...);
    };
    UIManager::Instance()->AfterReal(PopupWaiting::kUnseen + PopupWaiting::kTimeOut,
                                     [answer] { answer(std::remove_cvref_t<Told>()...); });
    return answer;
  }

private:
  Answered answered;
};
