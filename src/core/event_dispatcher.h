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
  using Callback = std::function<void(Param)>;

  static EventDispatcher& Instance();  // of this scene; made at first use
  static bool IsNull() { return !instance; }

  void RegisterListener(EventID event, Component& owner, Callback callback);
  // Before its time: the first equal one, which is the same code of the same owner.
  void RemoveListener(EventID event, const Component& owner, const Callback& callback);
  void PostEvent(EventID event, Param param);
  void RemoveRedundancies();  // those whose owners have gone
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
std::remove_cvref_t<Param> ParamOf(const std::function<void(Param)>& listener);  // only its type is asked for

// The listener takes what is posted with the event, or nothing.
template <class Listener>
EventDispatcher::Callback CallbackOf(Listener listener) {
  if constexpr (std::is_invocable_v<Listener>)
    return [listener](const std::any&) mutable { listener(); };
  else
    return [listener](const std::any& param) mutable {
      using Posted = decltype(ParamOf(std::function(std::declval<Listener>())));
      listener(std::any_cast<Posted>(param));  // throws when something else was posted
    };
}

template <class Listener>
void Listen(EventID event, Component& owner, Listener listener) {
  EventDispatcher::Instance().RegisterListener(event, owner, CallbackOf(std::move(listener)));
}

template <class Listener>
void Listen(std::initializer_list<EventID> events, Component& owner, const Listener& listener) {
  for (const EventID event : events) Listen(event, owner, listener);
}

inline void PostEvent(EventID event, const std::any& param = {}) {
  EventDispatcher::Instance().PostEvent(event, param);
}
