// Sets the game's clock (MasterInfo) by a server's.
#pragma once
#include <functional>

#include "core/master_info.h"

struct ServerTime {
  using Callback = std::function<void(const std::optional<MasterInfoResponse>& clock)>;  // none: no answer

  // Asks the game server, unless a question is on its way or its time is known; forced: also then. Only the latest
  // callback is told.
  static void GetData(bool forceRenew = false, Callback callback = nullptr);
  // Asks a page that knows nothing but the time, for who has no game server.
  static void RoutineGetData(const std::string& webServiceUrl, Callback callback = nullptr);  // not used yet
};
