// Behaviour on an object. A hook that throws is logged with its object, and the game goes on.
#pragma once
#include <functional>

#include "engine/base/vec2.h"
#include "engine/objects/lease.h"
#include "engine/objects/routine.h"
#include "engine/objects/signal.h"
#include "engine/objects/tween.h"

class Body;
class Object;
using Action = std::function<void()>;

class Component : public Mortal {
public:
  Object& object;  // there from the constructor on
  virtual ~Component() = default;

  // Hooks run inside the call that causes them, in this order.
  virtual void OnBuilt() {}   // only for what a file made: all of it is there, nothing was shown yet
  virtual void OnCreate() {}  // once, at the first showing
  virtual void OnEnable() {}  // at every showing
  virtual void OnStart() {}   // once, at the start of the frame that gives it its first step
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}  // at every hiding, and before OnDestroy
  virtual void OnDestroy() {}
  virtual void OnEnter(Body&) {}  // a body on this object met another
  virtual void OnExit(Body&) {}   // ... and left it; hiding one's own body gives no exit

  void Enable(bool on);  // off: no steps; routines, delays and contacts go on
  bool Enabled() const { return on_; }
  void Remove();  // this component alone

  // Routines, delays and tweens end when the object is hidden or destroyed.
  RoutineId Start(Routine routine);  // runs to its first wait inside the call
  void Stop(RoutineId routine);      // also from inside that routine
  void StopRoutines();
  void After(float seconds, Action action);      // game time; never inside the call
  void AfterReal(float seconds, Action action);  // real time: also while the game is paused
  void AtEndOfFrame(Action action);

  // A tween ends with its target, its callbacks with this component. co_await it to go on in its last frame.
  Wait Animate(Object& target, float seconds, TweenStep step, TweenOptions options = {});
  Wait MoveTo(Object& target, Vec2 world, float seconds, TweenOptions options = {});
  Wait MoveLocal(Object& target, Vec2 position, float seconds, TweenOptions options = {});
  Wait ScaleTo(Object& target, Vec2 scale, float seconds, TweenOptions options = {});
  Wait Shake(Object& target, float seconds, float strength, TweenOptions options = {});  // fades out, ends in place

protected:
  Component();

private:  // names end in _ here, or they would hide the game's own
  friend class Object;
  friend class Lease;
  friend struct EngineAccess;
  void Settle_();
  void TurnOn_();
  void TurnOff_();
  void Leave_();

  bool created_ = false, started_ = false, removed_ = false;
  bool wanted_ = true, on_ = false;          // what was asked for, and what is
  bool turning_ = false, enabling_ = false;  // a hook of its own is running; OnEnable is
  std::uint32_t enabled_ = 1;                // changes at every disabling: what OnEnable began is over
  std::uint32_t ticket_ = 0;                 // 0 while off; else the entry in the step lists that counts
  std::uint32_t kinds_ = 0;
};
