#include "core/event_dispatcher.h"

#include "core/debug_custom.h"
#include "core/ids/event_id.h"
#include "engine/objects/model.h"

COMPONENT(EventDispatcher)

namespace {
// Inside the catch block.
void ReportThrown(AnyEvent event, const std::string& owner) {
  const std::string message = CaughtMessage();
  DebugCustom::LogWarning("Error when PostEvent : {0}, message : {1}", event.name, message);
  DebugCustom::LogError(Format("Remove listener at {0} that cause the exception, message: {1}", event.name, message));
  DebugCustom::LogError(owner);
}
}  // namespace

EventDispatcher& EventDispatcher::Instance() {
  if (!instance) {
    Object& made = Object::Create("Singleton EventDispatcher");
    made.Add<EventDispatcher>();
    DebugCustom::LogFormat("Create singleton : {0}", made.name);
  }
  return *instance;
}

void EventDispatcher::OnCreate() {
  if (!instance) {
    instance = this;
    return;
  }
  DebugCustom::LogFormat("An instance of EventDispatcher already exist : <{0}>, So destroy this instance : <{1}>!!",
                         instance->object.name, object.name);
  object.Destroy();
}

void EventDispatcher::OnDisable() {
  if (instance == Ref(*this)) instance = {};
  DebugCustom::Log("Destroy EventDispatcher");
}

Signal<EventDispatcher::Param>* EventDispatcher::FindHeard(AnyEvent event) {
  const auto* signal = signals.Find(event.number);
  return signal && (*signal)->IsHeard() ? signal->get() : nullptr;
}

void EventDispatcher::RegisterListener(AnyEvent event, Component& owner, Callback callback) {
  DebugCustom::Assert(bool(callback), "AddListener, event {0}, callback = null !!", event.name);
  DebugCustom::Assert(event.number != EventID::None.number, "RegisterListener, event = None !!");
  std::unique_ptr<Signal<Param>>& signal = signals[event.number];
  if (!signal) {
    signal = std::make_unique<Signal<Param>>();
    signal->DropThrowingListeners([event](const std::string& thrower) { ReportThrown(event, thrower); });
  }
  signal->Connect(owner, std::move(callback));
}

void EventDispatcher::RemoveListener(AnyEvent event, const Component& owner, const Callback& callback) {
  DebugCustom::Assert(bool(callback), "RemoveListener, event {0}, callback = null !!", event.name);
  DebugCustom::Assert(event.number != EventID::None.number, "AddListener, event = None !!");
  if (Signal<Param>* signal = FindHeard(event)) return signal->Disconnect(owner, callback);
  DebugCustom::LogWarning("RemoveListener, event : {0}, no listener found", event.name);
}

void EventDispatcher::PostEvent(AnyEvent event, Param param) {
  DebugCustom::Assert(event.number != EventID::None.number, "PostEvent, event = None !!");
  if (Signal<Param>* signal = FindHeard(event)) return (*signal)(param);
  DebugCustom::LogWarning("PostEvent, event : {0}, no listener for this event", event.name);
}

void EventDispatcher::RemoveRedundancies() {
  for (auto& [event, signal] : signals) signal->DropEnded();
}

void EventDispatcher::ClearAllListener() {
  for (auto& [event, signal] : signals) signal->Clear();
}

int EventDispatcher::ListenerCount() const {
  return int(std::count_if(signals.begin(), signals.end(), [](const auto& entry) { return entry.second->IsHeard(); }));
}
