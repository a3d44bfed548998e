// In front of a boss that storms the castle, and shown only while it does: takes it down the lane, and tells when it
// runs into something.
//   { "name": "charge", "shown": false, "layer": "REACH_ENEMY", "Body": { "radius": 0.8 }, "ChargeTrigger": {} }
//   charge->met.Connect(*this, [this] { Slam(); });
//   charge->Begin(3);
#pragma once
#include "engine/contacts/body.h"

class ChargeTrigger : public Component {
public:
  Signal<> met;

  void Begin(float times);  // its walking speed
  void End() { object.Hide(); }

  void OnFrame() override;
  void OnEnter(Body&) override { met(); }

private:
  float pace = 1;
};
