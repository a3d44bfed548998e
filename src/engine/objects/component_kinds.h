// What a component class really does, so that frames visit only those that have something to do.
#pragma once
#include <cstdint>
#include <type_traits>

class Component;
class Body;
class Clips;
class Visual;
class Frame;

enum ComponentKinds : std::uint32_t {
  PHYSICS_STEPS = 1,
  FRAME_STEPS = 2,
  LATE_STEPS = 4,
  IS_BODY = 8,
  IS_CLIPS = 16,
  IS_VISUAL = 32,
  IS_FRAME = 64,  // changes how what is below it is drawn: canvases, groups, windows
};

// A hook counts as overridden when its name no longer leads to Component's own, also when it is private there.
template <class T>
constexpr std::uint32_t KindsOf() {
  std::uint32_t kinds = 0;
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnPhysicsStep), void (Component::*)()>; })
    kinds |= PHYSICS_STEPS;
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>; })
    kinds |= FRAME_STEPS;
  if constexpr (!requires { requires std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>; })
    kinds |= LATE_STEPS;
  if constexpr (std::is_convertible_v<T*, Body*>) kinds |= IS_BODY;
  if constexpr (std::is_convertible_v<T*, Clips*>) kinds |= IS_CLIPS;
  if constexpr (std::is_convertible_v<T*, Visual*>) kinds |= IS_VISUAL;
  if constexpr (std::is_convertible_v<T*, Frame*>) kinds |= IS_FRAME;
  return kinds;
}
