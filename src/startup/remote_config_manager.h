// The document with which the game server switches features and events on and off.
#pragma once
#include <optional>

#include "data/events/event_time_data.h"

struct RemoteConfigManager {
  static inline bool isFetchedData = false;  // it has come and was applied; before, no event has a start
  static inline std::optional<EventTimeData> packageMonthly, packageStep;  // when these are on sale
};
