// The field, where the player points the turret: it shoots at a finger that moves until that is lifted, and for a
// moment where a tap was. Lies below all that can be tapped.
#pragma once
#include "engine/engine.h"

class BaseTurret;

class AreaControlTurret : public Touchable {
public:
  Ref<BaseTurret> turret;  // none when the line-up has none

  FIELDS(tutorialControl)
  void OnCreate() override;
  void OnTap(const Finger& finger) override;
  bool TakesDrag(Vec2) const override { return true; }
  void OnDragStart(const Finger& finger) override;
  void OnDrag(const Finger& finger) override;
  void OnDrop(const Finger&) override { StopDrag(); }
  void OnDragLost() override { StopDrag(); }

private:
  Ref<Object> tutorialControl;  // after the lesson, until the first touch
  bool isDragging = false;      // other fingers are not heeded then
  void StopDrag();
};
