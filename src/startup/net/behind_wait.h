// Asks the server while the waiting popup holds the player's fingers:
//   DBService::Instance()->dbGuild.LeaveGuild(BehindWait([](bool isSuccess) { ... }));
// When the popup gives up, whoever asked is told a failure, and also when the player is in another scene by then. An
// answer that comes later finds nobody: he has gone on, and it must neither open nor charge anything.
#pragma once
#include <memory>

#include "core/ui/ui_manager.h"
#include "engine/objects/model.h"

template <class Answered>
class BehindWait {
public:
  explicit BehindWait(Answered answered) : answered(std::move(answered)) { UIManager::Instance()->ShowWaiting(true); }

  template <class... Told>
  operator std::function<void(Told...)>() const {
    const auto answer = [answered = answered, scene = SceneName(), isTold = std::make_shared<bool>()](Told... told) {
      if (std::exchange(*isTold, true)) return;
      UIManager::Instance()->ShowWaiting(false);
      SceneName() == scene ? answered(told...) : answered(std::remove_cvref_t<Told>()...);
    };
    UIManager::Instance()->AfterReal(PopupWaiting::kUnseen + PopupWaiting::kTimeOut,
                                     [answer] { answer(std::remove_cvref_t<Told>()...); });
    return answer;
  }

private:
  Answered answered;
};
