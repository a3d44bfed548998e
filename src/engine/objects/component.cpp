#include "engine/objects/component.h"

#include <algorithm>
#include <stdexcept>

#include "engine/animation/clips.h"
#include "engine/contacts/body.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/switched_on.h"

namespace {
constexpr int kMostTurns = 8;  // a component that keeps switching itself on and off is left off
std::uint32_t tickets = 0;
}  // namespace

Component::Component()
    : object(objectUnderConstruction ? *objectUnderConstruction
                                     : throw std::logic_error("components are made by Object::Add")) {}

void Component::Enable(bool on) {
  wanted_ = on;
  Settle_();
}

void Component::Remove() {
  removed_ = true;
  Settle_();
}

// Brings the component to what is wanted. A hook may ask for the opposite: then this loop, further out, sees to it, so
// every OnEnable has its OnDisable.
void Component::Settle_() {
  if (turning_) return;
  turning_ = true;
  for (int turns = 0; (wanted_ && !removed_ && object.shown) != on_; ++turns) {
    if (turns >= kMostTurns && !on_) {
      LogError("a component of " + object.name + " keeps switching itself on and off");
      break;
    }
    on_ ? TurnOff_() : TurnOn_();
  }
  const bool leaves = removed_ && !object.dead;
  if (leaves && std::exchange(created_, false)) GuardHook("OnDestroy", *this, [&] { OnDestroy(); });
  turning_ = false;
  if (leaves) Leave_();
  if (!object.dead) object.FinishDestroyingAbove();  // a Destroy may have waited for these hooks
}

void Component::TurnOn_() {
  on_ = true;
  ticket_ = ++tickets;
  JoinFrames(*this, ticket_);
  if (kinds_ & IS_BODY) bodiesOn.Add(static_cast<Body&>(*this));
  if (kinds_ & IS_CLIPS) clipsOn.Add(static_cast<Clips&>(*this));
  if (!std::exchange(created_, true)) GuardHook("OnCreate", *this, [&] { OnCreate(); });
  enabling_ = true;
  GuardHook("OnEnable", *this, [&] { OnEnable(); });
  enabling_ = false;
}

void Component::TurnOff_() {
  on_ = false;
  ticket_ = 0;
  ++enabled_;
  if (kinds_ & IS_BODY) bodiesOn.Remove(static_cast<Body&>(*this));
  if (kinds_ & IS_CLIPS) clipsOn.Remove(static_cast<Clips&>(*this));
  GuardHook("OnDisable", *this, [&] { OnDisable(); });
}

void Component::Leave_() {
  for (auto& place : object.components) {
    if (place.get() != this) continue;
    Die();
    return BuryComponent(std::move(place));  // leaves a hole: loops go on
  }
}

Lease::Lease(Component& component, Until until) : owner(component) {
  if (until == HIDDEN) showing = component.object.showing;
  if (until == DISABLED && component.enabling_) enabled = component.enabled_;
}

bool Lease::Valid() const {
  const Component* component = owner.Get();
  return component && (!showing || showing == component->object.showing) &&
         (!enabled || enabled == component->enabled_);
}

std::string Lease::OwnerName() const {
  const Component* component = owner.Get();
  return component ? component->object.name : "a destroyed object";
}
