#include "battle_realtime/bosses/flying_boss.h"

#include "battle_realtime/combat/sensor.h"

void FlyingBoss::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  attacks = 0;
  isOnItsWay = isSpecialNext = false;
}

void FlyingBoss::OnFrame() {
  BaseBoss::OnFrame();
  if (!isOnItsWay || IsStopUpdateBehaviour()) return;
  isOnItsWay = !path.Fly(object, stats.moveSpeed * flightPace * Time::frame);
  if (!isOnItsWay) BeginAttack();
}

void FlyingBoss::BeginAttack() {
  if (IsDead()) return;
  sensor->object.Hide();
  if (!isSpecialNext) return clips->Play(NextAttackClip(), {.loop = false});
  attacks = 0;
  BeginSpecial();
}

void FlyingBoss::ReleaseNormalAttack() {
  BaseBoss::ReleaseNormalAttack();
  ++attacks;
}

void FlyingBoss::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (IsAttack(clip)) FlyOn();
}

void FlyingBoss::FlyOn() {
  PlayAnimationIdle();
  After(restSeconds, [this] { TakeOff(); });
}

void FlyingBoss::TakeOff() {
  if (IsDead()) return;
  isSpecialNext = IsSpecialDue();
  PlanFlight();
  isOnItsWay = true;
  clips->Play(animMove, {.loop = true});
}

void FlyingBoss::PlanFlight() {
  if (!comesDown) return path.Wander(object.World());
  if (isSpecialNext) return path.Climb(object.World());
  path.Descend(object.World());
}
