// Is there a network? Asked before what would be lost without one: opening a chest, a spin, an event's move.
//   PingManager::Instance()->CheckPing([=] { OpenChest(type); });
#pragma once
#include "core/singleton.h"

class PingManager : public Singleton<PingManager> {
public:
  std::string defaultUrl;  // a page that always answers; the server may name another
  float timeout = 1;       // seconds; longer where answers are known to take long
  FIELDS(defaultUrl, timeout)

  // Players wait until it is known. Without a network they are told so, and `action` never runs.
  void CheckPing(Action action);
  // For a screen that keeps what players tap meanwhile. Without a network they are told so here, too.
  void Ask(std::function<void(bool isOnline)> answered);

private:
  Action callback;  // only the latest one counts
};
