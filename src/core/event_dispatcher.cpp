#include "core/event_dispatcher.h"

#include "core/debug_custom.h"

EventDispatcher& EventDispatcher::Instance() {
  static Ref<EventDispatcher> current;  // ends with its scene
  if (!current) current = Object::Create("Singleton EventDispatcher").Add<EventDispatcher>();
  return *current;
}

void EventDispatcher::RegisterListener(EventID event, Component& owner, std::function<void(Param)> callback) {
  DebugCustom::Assert(event != EventID::None, "RegisterListener, event = None !!");
  std::unique_ptr<Signal<Param>>& signal = signals[event];
  if (!signal) {
    signal = std::make_unique<Signal<Param>>();
    signal->DropThrowingListeners();
  }
  signal->Connect(owner, std::move(callback));
}

void EventDispatcher::PostEvent(EventID event, Param param) {
  DebugCustom::Assert(event != EventID::None, "PostEvent, event = None !!");
  if (const auto* signal = signals.Find(event)) (**signal)(param);
}
