// Services outside the game: Service<Analytics>().ReportEvent("Login day 3"). Whoever offers one sets it; until then
// the service's own class answers as if there were no network.
#pragma once
#include <memory>

template <class T>
std::unique_ptr<T>& ServiceSlot() {
  static std::unique_ptr<T> slot = std::make_unique<T>();
  return slot;
}

template <class T>
T& Service() {
  return *ServiceSlot<T>();
}

template <class T>
void SetService(std::unique_ptr<T> service) {  // none: as at the start
  ServiceSlot<T>() = service ? std::move(service) : std::make_unique<T>();
}
