// The event bus through which the parts of the game meet.
//   Listen(EventID::BeginBattle, *this, [this](GameMode mode) { ... });
//   PostEvent(EventID::BeginBattle, mode);
// A listener takes what event_id.h says is posted with the event, or nothing. Listeners run inside the post, the last
// one first. They end with their owner, and all of them with the scene: a manager that survives scenes listens anew
// after each load. One that throws is logged and heard no more.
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

  void RegisterListener(AnyEvent event, Component& owner, Callback callback);
  // Before its time: the first equal one, which is the same code of the same owner.
  void RemoveListener(AnyEvent event, const Component& owner, const Callback& callback);
  void PostEvent(AnyEvent event, Param param);  // one that nobody hears leaves a warning in the log
  bool IsHeard(AnyEvent event) { return FindHeard(event); }
  void RemoveRedundancies();  // those whose owners have gone
  void ClearAllListener();    // not used yet, as the one above
  int ListenerCount() const;  // events to which somebody listens

  void OnCreate() override;
  void OnDisable() override;

private:
  static inline Ref<EventDispatcher> instance;
  OrderedMap<int, std::unique_ptr<Signal<Param>>> signals;  // by the event's number
  Signal<Param>* FindHeard(AnyEvent event);
};

template <class Param>
std::remove_cvref_t<Param> ParamOf(const std::function<void(Param)>& listener);  // only its type is asked for

template <class Listener>
EventDispatcher::Callback CallbackOf(Listener listener) {
  if constexpr (std::is_invocable_v<Listener>)
    return [listener](const std::any&) mutable { listener(); };
  else
    return [listener](const std::any& param) mutable {
      listener(std::any_cast<const decltype(ParamOf(std::function(std::declval<Listener>())))&>(param));
    };
}

template <class Posted, class Listener>
constexpr bool kTakes = std::is_same_v<Posted, decltype(ParamOf(std::function(std::declval<Listener>())))>;

template <class... Posted, class Listener>
void Listen(Event<Posted...> event, Component& owner, Listener listener) {
  if constexpr (!std::is_invocable_v<Listener>)
    static_assert((kTakes<Posted, Listener> && ...) && sizeof...(Posted) == 1, "something else is posted with it");
  EventDispatcher::Instance().RegisterListener(event, owner, CallbackOf(std::move(listener)));
}

template <class Listener>
void Listen(std::initializer_list<AnyEvent> events, Component& owner, const Listener& listener) {
  static_assert(std::is_invocable_v<Listener>, "several events have nothing in common that could be posted");
  for (const AnyEvent event : events) Listen(Event<>{event}, owner, listener);
}

inline void PostEvent(Event<> event) { EventDispatcher::Instance().PostEvent(event, {}); }
template <class Posted>
void PostEvent(Event<Posted> event, const std::type_identity_t<Posted>& posted) {
  EventDispatcher::Instance().PostEvent(event, posted);
}
