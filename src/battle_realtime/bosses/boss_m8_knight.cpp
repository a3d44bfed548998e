// The black knight's first attack is to ride down the lane and into the wall. There he stays, with his sword and his
// shield.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/charge_trigger.h"
#include "battle_realtime/combat/sensor.h"

namespace {
constexpr float kRidePace = 3;  // times his speed

class BossM8Knight : public BaseBoss {
public:
  void OnCreate() override;
  void Active(Vec2 spawnPosition) override;
  void OnUnitExitSensor(BaseUnit&) override {}  // he does not ride back

  FIELDS_OF(BaseBoss, animRide, charge)

protected:
  void BeginAttack() override;
  void OnAttackDone(const std::string& clip) override;
  float SecondsBetweenAttacks() const override { return lastBlowSeconds; }

private:
  enum class Phase { COMING, RIDING, FIGHTING };

  std::string animRide = "ride";
  Ref<ChargeTrigger> charge;

  Phase phase = Phase::COMING;
  float lastBlowSeconds = 0;  // he rests as long as it took

  void Ride();
  void HitWall();
};
COMPONENT(BossM8Knight)

void BossM8Knight::OnCreate() {
  charge->met.Connect(*this, [this] { HitWall(); });
}

void BossM8Knight::Active(Vec2 spawnPosition) {
  phase = Phase::COMING;
  BaseBoss::Active(spawnPosition);
  charge->End();
}

void BossM8Knight::BeginAttack() {
  if (phase == Phase::FIGHTING) return BaseBoss::BeginAttack();
  if (phase == Phase::COMING) Ride();
}

void BossM8Knight::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (IsAttack(clip)) lastBlowSeconds = clips->Length(clip);
}

void BossM8Knight::Ride() {
  phase = Phase::RIDING;
  clips->Play(animRide, {.loop = true});
  ShowAnger();
  sensor->object.Hide();
  charge->Begin(kRidePace);
}

void BossM8Knight::HitWall() {
  if (IsDead()) return;
  phase = Phase::FIGHTING;
  charge->End();
  Slam();
  BeginAttack();
}
}  // namespace
