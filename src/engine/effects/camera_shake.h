// Shakes what the screen shows of the world. It stands still while the game is paused.
//   FindShown<CameraShake>()->Shake(ShakeKind::HEAVY);
#pragma once
#include "engine/objects/object.h"

ENUM(ShakeKind, NONE, LIGHT, MEDIUM, HEAVY)

class CameraShake : public Component {
public:
  void Shake(ShakeKind kind);                 // NONE changes nothing
  void Shake(float strength, float seconds);  // world units; takes the place of a shake that still runs

  void OnLateFrame() override;
  void OnDisable() override;

private:
  float strength = 0, secondsLeft = 0;
};
