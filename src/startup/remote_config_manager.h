// The document with which the game server switches features and events on and off.
#pragma once

struct RemoteConfigManager {
  static inline bool isFetchedData = false;  // it has come and was applied; before, no event has a start
};
