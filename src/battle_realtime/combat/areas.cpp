#include "battle_realtime/combat/areas.h"

#include "battle_realtime/combat/base_unit.h"
#include "battle_realtime/combat/battle_layer.h"
#include "engine/contacts/body.h"

namespace {
constexpr float kLaneWidth = 10;

Enemies UnitsOf(const std::vector<Body*>& bodies) {
  Enemies enemies;
  for (const Body* body : bodies)
    if (BaseUnit* unit = body->object.FindAbove<BaseUnit>()) enemies.push_back(*unit);
  return enemies;
}
}  // namespace

Enemies EnemiesWithin(Vec2 centre, float radius, std::size_t most) {
  return UnitsOf(BodiesInCircle(centre, radius, BattleLayer::BODY_ENEMY, most));
}

Enemies EnemiesAround(const BaseUnit& enemy, float radius, std::size_t most) {
  Enemies others = EnemiesWithin(enemy.GetCenterBodyPoint(), radius, most);
  std::erase_if(others, [&](const Ref<BaseUnit>& other) { return other.Get() == &enemy; });
  others.resize(std::min(others.size(), most - 1));
  return others;
}

Enemies EnemiesInBox(Vec2 centre, Vec2 size, float angle, std::size_t most) {
  return UnitsOf(BodiesInBox(centre, size, angle, BattleLayer::BODY_ENEMY, most));
}

Enemies EnemiesInBand(float y, float height, std::size_t most) {
  return EnemiesInBox({0, y}, {kLaneWidth, height}, 0, most);
}

void HitAll(const Enemies& enemies, const AttackData& attack, std::string_view impact) {
  for (const Ref<BaseUnit>& enemy : enemies) {
    if (!impact.empty()) EffectController::Instance()->SpawnImpact(impact, enemy->SeenMiddle());
    enemy->TakeAttack(attack);
  }
}

bool IsNearScreen(Vec2 place, float margin) {
  return place.x >= View::Left() - margin && place.x <= View::Right() + margin && place.y >= View::Bottom() - margin &&
         place.y <= View::Top() + margin;
}
