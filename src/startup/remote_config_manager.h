// Fetches the game server's switches and schedules (RemoteConfig) and applies them.
#pragma once
#include <functional>

#include "data/events/remote_config.h"

void LeaveForUpdate();         // ends the game, and shows its page if it has one
std::string LabelForUpdate();  // of the button that does so

struct RemoteConfigManager {
  static bool IsNewsDue();  // it hasn't come yet, or the days that it told have ended since
  // Asks the server, unless no news is due or a question is on its way. A player whose version is too old is then told
  // to update.
  static void Fetch(std::function<void(bool isSuccess)> done = {});
};
