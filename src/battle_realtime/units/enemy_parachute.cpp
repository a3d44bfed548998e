// Comes down on a parachute in the middle of the lane. Nothing can hit it in the air; once it has landed it walks on
// and shoots.
#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/units/base_enemy.h"

namespace {
constexpr float kNearest = 3, kFarthest = 7;  // from the top of the screen, in world units
constexpr float kSecondsToAim = 2;            // from its first step on the ground to its first shot

class EnemyParachute : public BaseEnemy {
public:
  void Active(Vec2 spawnPosition) override;
  void OnDisable() override;

  FIELDS_OF(BaseEnemy, animGlide, animLand, skinGlide)

private:
  std::string animGlide = "glide", animLand = "land";
  std::string skinGlide = "parachute";

  Routine ComeDown();
};
COMPONENT(EnemyParachute)

void EnemyParachute::Active(Vec2 spawnPosition) {
  BaseEnemy::Active(spawnPosition);
  DropIn(kNearest, kFarthest);
  isImmortal = true;
  puppet->skin = skinGlide;
  Start(ComeDown());
}

// It may fall while the parachute is still on it.
void EnemyParachute::OnDisable() {
  if (puppet) puppet->skin = "";
}

Routine EnemyParachute::ComeDown() {
  clips->Play(animGlide, {.loop = false});
  co_await Seconds(clips->Length(animGlide));

  isImmortal = false;
  ActiveColliders(true);
  sensor->object.Hide();
  SwitchState(UnitState::SPECIAL);
  clips->Play(animLand, {.loop = false});
  co_await Seconds(clips->Length(animLand));
  if (IsDead()) co_return;

  puppet->skin = "";
  SwitchState(UnitState::MOVE);
  co_await Seconds(kSecondsToAim);
  if (!IsDead()) sensor->object.Show();
}
}  // namespace
