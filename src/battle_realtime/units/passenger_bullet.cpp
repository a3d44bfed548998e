// What a catapult throws at the wall lands before it, gets up and fights.
#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/ids/enemies.h"

namespace {
class BulletCatapultTransport : public BaseBullet {
public:
  FIELDS_OF(BaseBullet, passenger)

protected:
  void Hit(BaseUnit&) override;

private:
  EnemyID passenger = EnemyID::NONE;
};
COMPONENT(BulletCatapultTransport)

void BulletCatapultTransport::Hit(BaseUnit&) {
  const BaseUnit& thrower = *attack.attacker;
  BaseEnemy::Spawn(passenger, *thrower.object.Parent(), {.place = object.World(), .level = thrower.level});
}
}  // namespace
