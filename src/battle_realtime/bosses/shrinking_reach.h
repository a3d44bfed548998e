// For bosses that shoot from afar and come nearer by and by: after each wave of shots their reach gets shorter, so that
// they have to walk on. In the end it stays as it is.
//   reach.Begin(*sensor, 8);
//   if (reach.CountShot() && reach.IsAtEnd()) FightHandToHand();
#pragma once
#include "battle_realtime/combat/sensor.h"

class ShrinkingReach {
public:
  void Begin(Sensor& ofBoss, float reach);
  bool CountShot();  // true when it ends a wave
  bool IsAtEnd() const { return isAtEnd; }

  FIELDS(shotsInWave, loss, least, last)

private:
  int shotsInWave = 6;
  float loss = 3;     // world units that each wave costs
  float least = 2;    // what would be less than this ...
  float last = .25f;  // ... is this, for good

  Ref<Sensor> sensor;
  float now = 0;
  int shots = 0;
  bool isAtEnd = false;
};
