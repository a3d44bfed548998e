// A burning plane that nobody steers any more: it crashes into the castle.
#include "battle_realtime/units/base_enemy.h"

namespace {
class EnemyPlaneDie : public BaseEnemy {
public:
  void OnUnitEnterSensor(BaseUnit&) override { CrashIntoCastle(); }

  FIELDS_OF(BaseEnemy)
};
COMPONENT(EnemyPlaneDie)
}  // namespace
