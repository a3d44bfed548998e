// Mercury's blasts march up the whole lane: they stun and weaken. Every few attacks one is a power shot that splashes.
#include "heroes_realtime/hero_kit.h"

struct SK_Mercury_Active : BaseActiveSkillData {
  float damageMultiply = 0;  // of each blast: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct SK_Mercury_Passive_2 : BaseSkillData {
  int intervalAttack = 0;  // every so many attacks
  float damageMultiply = 0;
  float splashDamage = 0;  // of an attack
  FIELDS_OF(BaseSkillData, intervalAttack, damageMultiply, splashDamage)
};
RECORDS(Mercury, SK_Mercury_Active, SK_Mercury_Passive_2)

namespace {
class HeroMercury : public BaseHero {
  static constexpr float kStep = 1, kBetweenSteps = .15f;  // world units, seconds
  static constexpr float kSplashRadius = 2;

  KitSkill<SK_Mercury_Active> blasts{*this};
  KitSkill<SK_Mercury_Passive_2> powerShot{*this};
  int attacks = 0;  // since the last power shot
  bool isPowerShot = false;

  void CastSkill() override { Start(MarchUp()); }
  Routine MarchUp() {
    for (float y = object.World().y + kStep; y < View::Top(); y += kStep) {
      for (const float x : {-2.4f, 0.f, 2.4f}) EffectController::Instance()->SpawnFx("effects/splash_water", {x, y});
      HitAll(EnemiesInBand(y, kStep), SkillAttack(blasts, blasts->damageMultiply * stats.attackPerSecond));
      PlaySfx("sfx_wave");
      CameraController::Instance()->AddShake(ShakeKind::LIGHT);
      co_await Seconds(kBetweenSteps);
    }
  }

  void ReleaseNormalAttack() override {
    isPowerShot = powerShot && ++attacks >= powerShot->intervalAttack;
    if (isPowerShot) attacks = 0;
    Shoot(GetNormalAttackData(isPowerShot ? powerShot->damageMultiply : 1));
  }
  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (!isPowerShot || hit.type != DamageType::NORMAL_ATTACK) return;
    isPowerShot = false;
    HitAll(EnemiesAround(*hit.victim, kSplashRadius), SkillAttack(powerShot, powerShot->splashDamage), "effects/hit");
  }
};
COMPONENT(HeroMercury)
}  // namespace
