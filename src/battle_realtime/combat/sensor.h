// The reach of a unit: tells it who comes near and who leaves. Who hides or dies does not leave.
//   { "name": "sensor", "layer": "REACH_ENEMY", "Body": { "radius": 1 }, "Sensor": {} }     below the unit
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "engine/contacts/body.h"

class Sensor : public Component {
public:
  void Resize(float reach);  // in the sensor's own units: a unit that is drawn larger reaches further

  void OnEnter(Body& other) override;
  void OnExit(Body& other) override;
};
