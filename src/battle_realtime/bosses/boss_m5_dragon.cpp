// The hill dragon comes down to breathe its fire on the wall. After some breaths it climbs, and dives into the wall
// with its whole body.
#include "battle_realtime/bosses/charge_trigger.h"
#include "battle_realtime/bosses/flying_boss.h"
#include "battle_realtime/units/castle.h"
#include "core/effects/effect_controller.h"

namespace {
constexpr float kDivePace = 6;     // times its speed
constexpr float kBreathReach = 5;  // world units; beside the wall it is shorter
constexpr float kLeastBreath = .4f;

class BossMap5Dragon : public FlyingBoss {
public:
  void OnCreate() override;
  void Active(Vec2 spawnPosition) override;

  FIELDS_OF(FlyingBoss, animDive, charge, eventBreath, fxBreath, sfxBreath)

protected:
  void BeginSpecial() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;

private:
  std::string animDive = "dive";
  Ref<ChargeTrigger> charge;
  std::string eventBreath = "breath";  // the flames leave; they burn the wall at the mark of its attack
  std::string fxBreath = "effects/dragon_breath", sfxBreath = "sfx_dragon_breath";

  void HitWall();
};
COMPONENT(BossMap5Dragon)

void BossMap5Dragon::OnCreate() {
  charge->met.Connect(*this, [this] { HitWall(); });
}

void BossMap5Dragon::Active(Vec2 spawnPosition) {
  FlyingBoss::Active(spawnPosition);
  charge->End();
}

void BossMap5Dragon::OnAnimationEventExecute(const ClipMark& mark) {
  FlyingBoss::OnAnimationEventExecute(mark);
  if (mark.name != eventBreath) return;
  const Vec2 mouth = puppet->PartPlace(firePoint);
  const float untilWall = mouth.y - BaseCastle::Instance()->TurretPosition().y;
  EffectController::Instance()->SpawnFx(fxBreath, mouth).object.scale =
      Vec2{1, 1} * std::clamp(untilWall / kBreathReach, kLeastBreath, 1.f);
  PlaySfx(sfxBreath);
}

void BossMap5Dragon::BeginSpecial() {
  ShowAnger();
  clips->Play(animDive, {.loop = true});
  charge->Begin(kDivePace);
}

void BossMap5Dragon::HitWall() {
  if (IsDead()) return;
  charge->End();
  Slam();
  FlyOn();
}
}  // namespace
