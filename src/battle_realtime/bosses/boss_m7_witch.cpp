// The ice witch sends volleys of shards. After some of them she is gone, and comes back somewhere else. When little is
// left of her she loses her mind: a shield takes part of every hit, and ice rains on the whole wall.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/flight_path.h"
#include "battle_realtime/combat/base_bullet.h"
#include "core/camera_controller.h"
#include "core/effects/effect_controller.h"

namespace {
constexpr int kFewestVolleys = 4, kMostVolleys = 6;
constexpr float kSecondsAway = 2;
constexpr float kMadBelow = .3f;  // of her HP
constexpr float kShieldTakes = .3f;
constexpr int kShardsOfRain = 9;
constexpr float kRainDamage = .5f;                          // in hits
constexpr float kLowestCloud = 1.1f, kHighestCloud = 3.5f;  // above the screen
constexpr float kDown = 180;

class BossMap6GirlIce : public BaseBoss {
public:
  void Active(Vec2 spawnPosition) override;
  void OnUnitExitSensor(BaseUnit&) override {}  // she comes and goes as she likes

  FIELDS_OF(BaseBoss, path, animVanish, animReturn, skinMad, fxMad, fxBlink, sfxVanish, sfxReturn, sfxMad)

protected:
  void LoadDynamicModifiers() override;
  void UpdateAttack() override;
  void ReleaseNormalAttack() override;
  void OnAttackDone(const std::string& clip) override;
  void UpdateHpUI() override;

private:
  FlightPath path;
  std::string animVanish = "vanish", animReturn = "return";
  std::string skinMad = "mad", fxMad = "effects/shield_witch";
  std::string fxBlink = "effects/ice";
  std::string sfxVanish = "sfx_sink", sfxReturn = "sfx_freeze", sfxMad = "sfx_witch";

  int volleysLeft = 0;
  bool isMad = false;
  Ref<BaseEffect> shield;

  Routine Blink();
  void GoMad();
  void ShowShield() { shield = EffectController::Instance()->SpawnFx(fxMad, object); }
  void LetItRain();
};
COMPONENT(BossMap6GirlIce)

void BossMap6GirlIce::Active(Vec2 spawnPosition) {
  isMad = false;
  shield = {};
  BaseBoss::Active(spawnPosition);
  puppet->skin = "";
  volleysLeft = chance.Whole(kFewestVolleys, kMostVolleys);
}

// ---- volleys
void BossMap6GirlIce::UpdateAttack() {
  if (!isHide) BaseBoss::UpdateAttack();
}

void BossMap6GirlIce::ReleaseNormalAttack() {
  --volleysLeft;
  if (isMad) return LetItRain();
  BaseBoss::ReleaseNormalAttack();
}

void BossMap6GirlIce::LetItRain() {
  for (int shard = 0; shard < kShardsOfRain; ++shard) {
    const Vec2 left = CameraController::GetTopLeftPosition(), right = CameraController::GetTopRightPosition();
    const Vec2 cloud{chance.Range(left.x, right.x), left.y + chance.Range(kLowestCloud, kHighestCloud)};
    BaseBullet::Fire(bullet, {.from = cloud, .angle = kDown, .attack = GetNormalAttackData(kRainDamage)});
  }
}

// ---- away, and back
void BossMap6GirlIce::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (IsAttack(clip) && volleysLeft <= 0) Start(Blink());
  if (clip == animReturn) PlayAnimationIdle();
}

Routine BossMap6GirlIce::Blink() {
  Vanish(true);
  if (shield) shield->object.Hide();
  clips->Play(animVanish, {.loop = false});
  EffectController::Instance()->SpawnFx(fxBlink, GetCenterBodyPoint());
  PlaySfx(sfxVanish);
  co_await Seconds(clips->Length(animVanish));
  lastTimeAttack = Time::now;  // she rests while she is away
  co_await Seconds(kSecondsAway);
  if (IsDead()) co_return;  // of an old burn

  path.Jump(object);
  Vanish(false);
  if (isMad) ShowShield();
  clips->Play(animReturn, {.loop = false, .mix = 0});
  EffectController::Instance()->SpawnFx(fxBlink, GetCenterBodyPoint());
  PlaySfx(sfxReturn);
  volleysLeft = chance.Whole(kFewestVolleys, kMostVolleys);
}

// ---- her end
void BossMap6GirlIce::UpdateHpUI() {
  BaseBoss::UpdateHpUI();
  if (!isMad && HpPercent() < kMadBelow && !IsDead()) GoMad();
}

void BossMap6GirlIce::GoMad() {
  isMad = true;
  puppet->skin = skinMad;
  if (!isHide) ShowShield();
  PlaySfx(sfxMad);
  ReloadStats();
}

void BossMap6GirlIce::LoadDynamicModifiers() {
  BaseBoss::LoadDynamicModifiers();
  if (isMad) AddModifier({StatsModifierType::DAMAGE_REDUCTION, kShieldTakes});
}
}  // namespace
