// In front of a boss that storms the castle, and shown only while it does: tells when it runs into something.
//   { "name": "charge", "shown": false, "layer": "REACH_ENEMY", "Body": { "radius": 0.8 }, "ChargeTrigger": {} }
//   charge->met.Connect(*this, [this] { HitCastle(3, ShakeKind::HEAVY); });
#pragma once
#include "engine/contacts/body.h"

class ChargeTrigger : public Component {
public:
  Signal<> met;

  void OnEnter(Body&) override { met(); }
};
