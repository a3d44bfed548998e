#include "battle_realtime/combat/sensor.h"

#include "battle_realtime/combat/battle_layer.h"

COMPONENT(Sensor)

namespace {
const bool areSensorLayersKnown = [] {
  Layer::SetNames<BattleLayer>();
  LetMeet(BattleLayer::REACH_ALLY, BattleLayer::BODY_ENEMY);
  LetMeet(BattleLayer::REACH_ENEMY, BattleLayer::BODY_CASTLE);
  return true;
}();
}  // namespace

void Sensor::Resize(float reach) {
  Body& body = object.Get<Body>();
  body.offset = {};
  body.radius = reach;
}

void Sensor::OnEnter(Body& other) {
  if (BaseUnit* unit = other.object.FindAbove<BaseUnit>()) object.FindAbove<BaseUnit>()->OnUnitEnterSensor(*unit);
}

void Sensor::OnExit(Body& other) {
  if (BaseUnit* unit = other.object.FindAbove<BaseUnit>()) object.FindAbove<BaseUnit>()->OnUnitExitSensor(*unit);
}
