#include "battle_realtime/combat/areas.h"

#include "battle_realtime/combat/base_unit.h"
#include "battle_realtime/combat/battle_layer.h"
#include "engine/contacts/body.h"

namespace {
constexpr std::size_t kMost = 20;
constexpr float kLaneWidth = 10;

Enemies UnitsOf(const std::vector<Body*>& bodies) {
  Enemies enemies;
  for (const Body* body : bodies)
    if (BaseUnit* unit = body->object.FindAbove<BaseUnit>()) enemies.push_back(*unit);
  return enemies;
}
}  // namespace

Enemies EnemiesWithin(Vec2 centre, float radius) {
  return UnitsOf(BodiesInCircle(centre, radius, BattleLayer::BODY_ENEMY, kMost));
}

Enemies EnemiesAround(const BaseUnit& enemy, float radius) {
  Enemies others = EnemiesWithin(enemy.GetCenterBodyPoint(), radius);
  std::erase_if(others, [&](const Ref<BaseUnit>& other) { return other.Get() == &enemy; });
  return others;
}

Enemies EnemiesInBox(Vec2 centre, Vec2 size, float angle) {
  return UnitsOf(BodiesInBox(centre, size, angle, BattleLayer::BODY_ENEMY, kMost));
}

Enemies EnemiesInBand(float y, float height) { return EnemiesInBox({0, y}, {kLaneWidth, height}); }

void HitAll(const Enemies& enemies, const AttackData& attack, std::string_view impact) {
  for (const Ref<BaseUnit>& enemy : enemies) {
    if (!impact.empty()) EffectController::Instance()->SpawnFx(impact, enemy->GetCenterBodyPoint());
    enemy->TakeAttack(attack);
  }
}
