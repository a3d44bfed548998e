// The door to private parts, for the engine's own files.
#pragma once
#include "engine/objects/object.h"

struct StepEntry {  // a component in a list of those with something to do each frame
  Component* component;
  std::uint32_t ticket;
};

struct EngineAccess {
  static bool IsOn(const Component& component) { return component.on_; }
  static bool IsWanted(const Component& component) { return component.wanted_; }  // will be on where its object shows
  static std::uint32_t Enabling(const Component& component) { return component.enabled_; }
  static std::uint32_t Kinds(const Component& component) { return component.kinds_; }
  static bool Live(const StepEntry& entry) { return entry.component->ticket_ == entry.ticket; }
  static bool TakeStart(Component& component) { return !std::exchange(component.started_, true); }

  static const std::vector<std::unique_ptr<Component>>& Components(const Object& object) { return object.components; }
  static const std::vector<std::unique_ptr<Object>>& Children(const Object& object) { return object.children; }
  static std::uint32_t Kinds(const Object& object) { return object.kinds; }
  static bool IsDead(const Object& object) { return object.dead; }
  static bool IsKept(const Object& object) { return object.kept; }
  static bool IsWanted(const Object& object) { return object.wanted; }
  static void SetWanted(Object& object, bool on) { object.wanted = on; }  // for what is not yet shown
  static void SetRestScale(Object& object, float scale) { object.restScale = scale; }
  static void CloseHoles(Object& object) { std::erase(object.components, nullptr); }
  static void SetHasTasks(Object& object) { object.hasTasks = true; }
};

void JoinFrames(Component& component, std::uint32_t ticket);  // gets its steps from the next frame on

template <class Step>
void GuardHook(const char* hook, const Component& component, const Step& step) {
  try {
    step();
  } catch (...) {
    LogCaught(std::string(hook) + " of " + component.object.name);
  }
}

std::vector<std::unique_ptr<Object>>& SceneRoots();
void BuryObject(std::unique_ptr<Object> object);  // memory goes at the end of the frame
void BuryComponent(std::unique_ptr<Component> component);
