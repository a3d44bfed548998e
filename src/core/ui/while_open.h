// What a screen or a part of it does for as long as it is open: again and again, or when an answer has come.
#pragma once
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/base_ui.h"

inline bool IsStillOpen(const Ref<Component>& part) {
  if (!part || !part->object.Shown()) return false;
  const BaseUI* screen = part->object.FindAbove<BaseUI>();
  return !screen || !screen->IsClosing();
}

// For whatever is answered later, by a server or by the player. Whoever has closed meanwhile does nothing any more.
//   PingManager::Instance()->CheckPing(WhileOpen(*this, [this] { Spin(); }));
template <class Step>
auto WhileOpen(Component& asker, Step step) {
  return [asker = Ref(asker), step = std::move(step)](const auto&... told) {
    if (IsStillOpen(asker)) step(told...);
  };
}

inline Routine EverySecond(Action step) {  // the first time at once
  for (;; co_await Seconds(1)) step();
}

// For OnEnable: now, with each day that begins while the part shows, and when the server tells the date at last.
template <class Step>
void EveryDay(Component& part, Step step) {
  Listen({EventID::NewDay, EventID::MasterInfoReconnect}, part, step);
  step();
}

// For OnEnable: now, and soon after each change of what the player has, wherever that comes from. The shop opens above
// what shows it, and a purchase may be confirmed at any time.
template <class Step>
void EveryChange(Component& part, Step step) {
  Listen(EventID::PlayerChanged, part, step);
  step();
}
