// Enemies that don't just walk in. Under a parachute, in a boat or inside a snowball nothing can hit them; then they
// come out, and from there on they fight like all others. Some keep their disguise until they are hurt.
#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/effects/effect_controller.h"

namespace {
class ArrivingEnemy : public BaseEnemy {
public:
  void Active(Vec2 spawnPosition) override;
  void OnDisable() override { DropDisguise(); }  // it may fall while it still wears it

  FIELDS_OF(BaseEnemy, entry, animArrive, arrivePace, animComeOut, secondsToAim, disguise, fxDisguise, showsAtHp)

protected:
  float MoveSpeed() const override { return BaseEnemy::MoveSpeed() * (isArriving ? arrivePace : 1); }
  void UpdateHpUI() override;

private:
  Between entry;            // how far down the lane it begins, in world units
  std::string animArrive;   // nothing touches it so long; none: it can be hit at once
  float arrivePace = 1;     // times its speed
  std::string animComeOut;  // it stands and can be hit
  float secondsToAim = 0;   // from its first step to its first attack
  std::string disguise;     // a skin of its puppet
  std::string fxDisguise;   // what is left of that
  float showsAtHp = 1;      // the share at which it drops the disguise; 1: when it comes out

  bool isArriving = false;

  Routine Arrive();
  Routine ComeOut();
  void DropDisguise();
};
COMPONENT(ArrivingEnemy)

void ArrivingEnemy::Active(Vec2 spawnPosition) {
  BaseEnemy::Active(spawnPosition);
  puppet->skin = disguise;
  object.position.y -= entry.Pick(chance);
  Start(Arrive());
}

Routine ArrivingEnemy::Arrive() {
  if (!animArrive.empty()) {
    isArriving = isImmortal = true;
    ActiveColliders(false);
    clips->Play(animArrive, {.loop = false});
    co_await Seconds(clips->Length(animArrive));
    isArriving = isImmortal = false;
    ActiveColliders(true);
  }
  if (showsAtHp >= 1) DropDisguise();
  sensor->object.Hide();
  if (!animComeOut.empty()) co_await ComeOut();
  if (IsDead()) co_return;

  SwitchState(UnitState::MOVE);
  BeginMove();  // also for who has moved all the time
  co_await Seconds(secondsToAim);
  if (!IsDead()) sensor->object.Show();
}

Routine ArrivingEnemy::ComeOut() {
  SwitchState(UnitState::SPECIAL);
  clips->Play(animComeOut, {.loop = false});
  co_await Seconds(clips->Length(animComeOut));
}

void ArrivingEnemy::UpdateHpUI() {
  BaseEnemy::UpdateHpUI();
  if (HpPercent() < showsAtHp && showsAtHp < 1) DropDisguise();
}

void ArrivingEnemy::DropDisguise() {
  if (!puppet || puppet->skin.empty()) return;
  puppet->skin = "";
  if (!fxDisguise.empty() && object.Shown()) EffectController::Instance()->SpawnFx(fxDisguise, GetCenterBodyPoint());
}
}  // namespace
