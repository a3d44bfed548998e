// The slugger bats balls at the castle. After some of them he loses patience: he storms it, hits it himself and leaps
// back up the lane, where it all begins again.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/charge_trigger.h"
#include "battle_realtime/combat/sensor.h"
#include "core/effects/effect_controller.h"

namespace {
constexpr int kFewestBalls = 5, kMostBalls = 6;
constexpr float kChargePace = 3, kLeapPace = 30;  // times his walking speed
constexpr float kChargeDamage = 3;
constexpr float kLeap = 5;  // world units

class BossM1 : public BaseBoss {
public:
  void OnCreate() override;
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void OnUnitExitSensor(BaseUnit&) override {}  // only his leap takes him away from the castle

  FIELDS_OF(BaseBoss, animRage, animCharge, animLeap, charge, sfxChargeStart, sfxChargeImpact)

protected:
  void UpdateAttack() override;
  void ReleaseNormalAttack() override;
  void OnAttackDone(const std::string& clip) override;

private:
  enum class Phase { BATTING, RAGING, CHARGING, LEAPING };

  std::string animRage = "rage", animCharge = "charge", animLeap = "leap";
  Ref<ChargeTrigger> charge;
  std::string sfxChargeStart = "sfx_boss_roar", sfxChargeImpact = "sfx_boss_slam";

  Phase phase = Phase::BATTING;
  int ballsLeft = 0;
  float leapsTo = 0;  // height

  void BeginBatting();
  void BeginRage();
  void BeginCharge();
  void HitWall();
  void WalkOn();
};
COMPONENT(BossM1)

void BossM1::OnCreate() {
  charge->met.Connect(*this, [this] { HitWall(); });
}

void BossM1::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  charge->object.Hide();
  BeginBatting();
}

void BossM1::OnFrame() {
  BaseBoss::OnFrame();
  if (IsStopUpdateBehaviour()) return;
  if (phase == Phase::CHARGING) object.position.y -= MoveSpeed() * kChargePace * Time::frame;
  if (phase != Phase::LEAPING) return;
  object.position.y += MoveSpeed() * kLeapPace * Time::frame;
  if (object.position.y > leapsTo) WalkOn();
}

// ---- balls
void BossM1::BeginBatting() {
  phase = Phase::BATTING;
  ballsLeft = chance.Whole(kFewestBalls, kMostBalls);
}

void BossM1::UpdateAttack() {
  if (phase == Phase::BATTING) BaseBoss::UpdateAttack();
}

void BossM1::ReleaseNormalAttack() {
  BaseBoss::ReleaseNormalAttack();
  --ballsLeft;
}

void BossM1::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (clip == animRage) BeginCharge();
  if (phase == Phase::BATTING && ballsLeft <= 0) BeginRage();
}

// ---- the charge
void BossM1::BeginRage() {
  phase = Phase::RAGING;
  clips->Play(animRage, {.loop = false});
  EffectController::Instance()->SpawnFx("effects/anger", object, GetCenterBodyPoint() - object.World());
  PlaySfx(sfxChargeStart);
}

void BossM1::BeginCharge() {
  phase = Phase::CHARGING;
  clips->Play(animCharge, {.loop = true});
  sensor->object.Hide();
  charge->object.Show();
}

void BossM1::HitWall() {
  if (IsDead()) return;
  phase = Phase::LEAPING;
  leapsTo = object.position.y + kLeap;
  charge->object.Hide();
  clips->Play(animLeap, {.loop = false});
  HitCastle(kChargeDamage, ShakeKind::HEAVY);
  EffectController::Instance()->SpawnFx("effects/slam", object.World());
  PlaySfx(sfxChargeImpact);
}

void BossM1::WalkOn() {
  BeginBatting();
  sensor->object.Show();
  SwitchState(UnitState::MOVE);
}
}  // namespace
