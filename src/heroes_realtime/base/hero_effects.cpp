#include "heroes_realtime/base/hero_effects.h"

#include "core/effects/effect_controller.h"
#include "engine/engine.h"

void ShowThunderbolt(Vec2 place) {
  BaseEffect& bolt = EffectController::Instance()->SpawnFx("effects/thunderbolt", place);
  bolt.object.Get<Line>().Join(Vec2{place.x, View::Top()}, place);
}

void ShowSmokeLine(Vec2 from, Vec2 to) {
  EffectController::Instance()->SpawnFx("effects/smoke_line", from).object.Get<Line>().Join(from, to);
}
