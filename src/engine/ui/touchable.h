// Components that want fingers: buttons, scroll views, a hero who can be dragged. A finger meets the topmost visual
// that catches taps, and from there the nearest object upwards that has such a component.
#pragma once
#include "engine/draw/visual.h"

struct Finger {
  Vec2 pixel;  // where it is
  Vec2 start;  // where it came down, in pixels too
  Vec2 moved;  // since it was last told of, in canvas units, y up
  int id = 0;  // 0 for the first one on the screen

  Vec2 World() const;  // the world's point under it
  double seconds = 0;  // how long it has been down, in real time
};

// A press ends with OnRelease, a drag with OnDrop or OnDragLost, unless the object was hidden meanwhile: OnDisable
// clears what a press has begun.
class Touchable : public Frame {
public:
  virtual bool Interactable() const { return true; }  // else taps do nothing, and don't go through either

  virtual void OnPress(const Finger&) {}
  virtual void OnRelease(const Finger&) {}
  virtual void OnTap(const Finger&) {}  // after OnRelease, when the finger was lifted where it had come down

  // A finger that comes down on something inside it is meant for this one: a list that rolls is only stopped.
  virtual bool TakesPresses() const { return false; }

  // A finger that moves on belongs to the nearest one upwards that takes this direction (of length 1); then it taps
  // nothing.
  virtual bool TakesDrag(Vec2 /*direction*/) const { return false; }
  virtual bool IsAtEnd(Vec2 /*direction*/) const { return false; }  // then another one upwards may have it
  virtual void OnDragStart(const Finger&) {}
  virtual void OnDrag(const Finger&) {}
  virtual void OnDrop(const Finger&) {}
  virtual void OnDragLost() {}                             // the app went to the background
  virtual bool OnWheel(float /*steps*/) { return false; }  // true: it was of use here

  void Change(DrawState&) const override {}
};

// Whom a tap on this pixel would reach now; null when none. Small buttons also take fingers that come near them. A
// finger that already holds one may stray a little further.
Touchable* FindTouchable(Vec2 pixel, const Touchable* held = nullptr);
Touchable* TouchableOn(Object* object);  // the nearest from here upwards
