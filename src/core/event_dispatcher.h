// The event bus through which the parts of the game meet.
//   Listen(EventID::BeginBattle, *this, [this](GameMode mode) { ... });
//   PostEvent(EventID::BeginBattle, mode);
// Listeners run inside the post, the last one first. They end with their owner, and all of them with the scene: a
// manager that survives scenes listens anew after each load. One that throws is logged and heard no more.
#pragma once
#include <any>

#include "core/ids/event_id.h"
#include "engine/objects/object.h"

class EventDispatcher : public Component {
public:
  using Param = const std::any&;

  static EventDispatcher& Instance();  // of this scene; made at first use
  static bool IsNull() { return !instance; }

  void RegisterListener(EventID event, Component& owner, std::function<void(Param)> callback);
  void RemoveListener(EventID event, const Component& owner);  // the first that it registered, before its time
  void PostEvent(EventID event, Param param);
  void ClearAllListener();
  int ListenerCount() const;  // events to which somebody listens

  void OnCreate() override;
  void OnDisable() override;

private:
  static inline Ref<EventDispatcher> instance;
  OrderedMap<EventID, std::unique_ptr<Signal<Param>>> signals;
  Signal<Param>* FindHeard(EventID event);
};

template <class Param>
std::function<void(const std::any&)> TakeParam(std::function<void(Param)> listener) {
  return [listener = std::move(listener)](const std::any& param) {
    listener(std::any_cast<std::remove_cvref_t<Param>>(param));  // throws when something else was posted
  };
}

// The listener takes what is posted with the event, or nothing.
template <class Listener>
void Listen(EventID event, Component& owner, Listener listener) {
  std::function<void(const std::any&)> callback;
  if constexpr (std::is_invocable_v<Listener>)
    callback = [listener](const std::any&) mutable { listener(); };
  else
    callback = TakeParam(std::function(std::move(listener)));
  EventDispatcher::Instance().RegisterListener(event, owner, std::move(callback));
}

template <class Listener>
void Listen(std::initializer_list<EventID> events, Component& owner, const Listener& listener) {
  for (const EventID event : events) Listen(event, owner, listener);
}

inline void PostEvent(EventID event, const std::any& param = {}) {
  EventDispatcher::Instance().PostEvent(event, param);
}
