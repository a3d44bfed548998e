// The slugger bats balls at the castle, the snow plough shoots from all its pipes. After some of that they lose
// patience: they storm the wall, run into it and leap back up the lane, where it all begins again.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/charge_trigger.h"
#include "battle_realtime/combat/sensor.h"

namespace {
constexpr int kFewestShots = 5, kMostShots = 6;
constexpr float kChargePace = 3, kLeapPace = 30;  // times his walking speed
constexpr float kLeap = 6;                        // world units

class StormingBoss : public BaseBoss {
public:
  void OnCreate() override;
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void OnUnitExitSensor(BaseUnit&) override {}  // only his leap takes him away from the castle

  FIELDS_OF(BaseBoss, animCharge, animLeap, charge)

protected:
  void UpdateAttack() override;
  void ReleaseNormalAttack() override;
  void OnAttackDone(const std::string& clip) override;

private:
  enum class Phase { SHOOTING, CHARGING, LEAPING };

  std::string animCharge = "charge", animLeap = "leap";
  Ref<ChargeTrigger> charge;

  Phase phase = Phase::SHOOTING;
  int shotsLeft = 0;
  float leapsTo = 0;  // height

  void BeginShooting();
  void BeginCharge();
  void HitWall();
  void WalkOn();
};
COMPONENT(StormingBoss)

void StormingBoss::OnCreate() {
  charge->met.Connect(*this, [this] { HitWall(); });
}

void StormingBoss::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  charge->End();
  BeginShooting();
}

void StormingBoss::OnFrame() {
  BaseBoss::OnFrame();
  if (phase != Phase::LEAPING || IsStopUpdateBehaviour()) return;
  object.position.y += ChargeSpeed() * kLeapPace * Time::frame;
  if (object.position.y > leapsTo) WalkOn();
}

// ---- from afar
void StormingBoss::BeginShooting() {
  phase = Phase::SHOOTING;
  shotsLeft = chance.Whole(kFewestShots, kMostShots);
}

void StormingBoss::UpdateAttack() {
  if (phase == Phase::SHOOTING) BaseBoss::UpdateAttack();
}

void StormingBoss::ReleaseNormalAttack() {
  BaseBoss::ReleaseNormalAttack();
  --shotsLeft;
}

void StormingBoss::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (phase == Phase::SHOOTING && shotsLeft <= 0) BeginCharge();
}

// ---- the charge
void StormingBoss::BeginCharge() {
  phase = Phase::CHARGING;
  clips->Play(animCharge, {.loop = true});
  ShowAnger();
  sensor->object.Hide();
  charge->Begin(kChargePace);
}

void StormingBoss::HitWall() {
  if (IsDead()) return;
  phase = Phase::LEAPING;
  leapsTo = object.position.y + kLeap;
  charge->End();
  clips->Play(animLeap, {.loop = false});
  Slam();
}

void StormingBoss::WalkOn() {
  BeginShooting();
  sensor->object.Show();
  SwitchState(UnitState::MOVE);
}
}  // namespace
