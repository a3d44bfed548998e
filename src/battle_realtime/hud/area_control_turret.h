// The field, where the player points the turret: it shoots at a finger, whether that moves or lies still, until that is
// lifted, and for a moment where a tap was. Lies below all that can be tapped.
#pragma once
#include <optional>
#include <vector>

#include "engine/engine.h"

class BaseTurret;

class AreaControlTurret : public Touchable {
public:
  Ref<BaseTurret> turret;  // none when the line-up has none

  // From now on a hand shows where to touch whenever the player has not done so for a while: whoever has sent his bolts
  // past everybody sees nothing happen any more.
  void RemindToAim();

  FIELDS(tutorialControl)
  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnPress(const Finger& finger) override;
  void OnRelease(const Finger& finger) override;
  void OnTap(const Finger& finger) override;
  bool TakesDrag(Vec2) const override { return true; }
  void OnDragStart(const Finger& finger) override;
  void OnDrag(const Finger& finger) override;
  void OnDrop(const Finger&) override { StopDrag(); }
  void OnDragLost() override { StopDrag(); }

private:
  struct Press {
    int finger = 0;
    double since = 0;  // in the game's seconds
  };
  Ref<Object> tutorialControl;   // after the lesson, until the first touch
  std::vector<Press> presses;    // by fingers that drag nothing; the latest one leads the turret
  std::optional<Press> dragged;  // by the one that moves: others are not heeded then
  bool hasHeld = false;          // the finger that is just lifted has led the turret: that is no tap
  bool remindsToAim = false;
  double lastTouch = 0;
  double lastTap = 0;  // it counts for its moment also while another finger lies there
  void LeadByStillFinger();
  void Lead(const Finger& finger);
  void StopDrag();
};
