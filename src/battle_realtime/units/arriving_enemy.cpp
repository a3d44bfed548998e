// Enemies that don't just walk in. Under a parachute, in a boat or inside a snowball nothing can hit them; then they
// come out, and from there on they fight like all others. Some keep their disguise until they are hurt.
#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/effects/effect_controller.h"

namespace {
constexpr float kBeforeWall = .4f;  // world units; within the shortest reach

class ArrivingEnemy : public BaseEnemy {
public:
  void Active(Vec2 spawnPosition) override;
  // What strikes the whole field spares who has not come out yet: stunned, he would stand there without his parachute.
  bool IsInBattleField() const override { return !isImmortal && BaseEnemy::IsInBattleField(); }
  void OnDisable() override { DropDisguise(); }  // it may fall while it still wears it

  FIELDS_OF(BaseEnemy, entry, animArrive, arrivePace, arrivesFlying, animComeOut, safeSeconds, secondsToAim, disguise,
            fxDisguise, showsAtHp)

protected:
  float MoveSpeed() const override { return BaseEnemy::MoveSpeed() * (isArriving ? arrivePace : 1); }
  void UpdateMove() override;
  void UpdateHpUI() override;

private:
  Between entry;               // how far down the lane it begins, in world units
  std::string animArrive;      // nothing touches it so long; none: it can be hit at once
  float arrivePace = 1;        // times its speed
  bool arrivesFlying = false;  // so long it is drawn over all who walk
  std::string animComeOut;     // it stands so long
  float safeSeconds = 0;       // into that clip, until it can be hit
  float secondsToAim = 0;      // from its first step to its first attack
  std::string disguise;        // a skin of its puppet
  std::string fxDisguise;      // what is left of that
  float showsAtHp = 1;         // the share at which it drops the disguise; 1: when it can be hit

  bool isArriving = false;

  Routine Arrive();
  void SetUntouchable(bool isSo);
  void StayBeforeWall();
  void DropDisguise();
};
COMPONENT(ArrivingEnemy)

void ArrivingEnemy::Active(Vec2 spawnPosition) {
  BaseEnemy::Active(spawnPosition);
  puppet->skin = disguise;
  object.position.y -= entry.Pick(chance);
  StayBeforeWall();
  Start(Arrive());
}

void ArrivingEnemy::UpdateMove() {
  BaseEnemy::UpdateMove();
  StayBeforeWall();
}

// As long as its sensor is off, nothing else stops it there.
void ArrivingEnemy::StayBeforeWall() {
  const Ref<BaseCastle> castle = BaseCastle::Instance();
  if (castle && !GameController::IsIdleFight())
    object.position.y = std::max(object.position.y, castle->Front() + kBeforeWall);
}

Routine ArrivingEnemy::Arrive() {
  sensor->object.Hide();
  if (!animArrive.empty()) {
    isArriving = true;
    isFlying = arrivesFlying;
    SetUntouchable(true);
    clips->Play(animArrive, {.loop = false});
    co_await Seconds(clips->Length(animArrive));
    isArriving = isFlying = false;
  }
  if (!animComeOut.empty()) {
    SwitchState(UnitState::SPECIAL);
    clips->Play(animComeOut, {.loop = false});
  }
  if (safeSeconds > 0) co_await Seconds(safeSeconds);
  SetUntouchable(false);
  if (showsAtHp >= 1) DropDisguise();
  if (!animComeOut.empty()) co_await Seconds(clips->Length(animComeOut) - safeSeconds);
  if (IsDead()) co_return;

  currentState = UnitState::NONE;
  SwitchState(UnitState::MOVE);  // also for who has moved all the time
  co_await Seconds(secondsToAim);
  if (!IsDead()) sensor->object.Show();
}

void ArrivingEnemy::SetUntouchable(bool isSo) {
  isImmortal = isSo;
  body->object.SetShown(!isSo);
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
