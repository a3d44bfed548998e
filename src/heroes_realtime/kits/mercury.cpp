// Mercury's blasts march up the whole lane: they stun and weaken. Every few attacks one is a power shot that splashes.
#include "heroes_realtime/hero_kit.h"

struct SK_Mercury_Active : BaseActiveSkillData {
  float damageMultiply = 3;  // of each blast: of what his attacks do in a second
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
  static constexpr std::size_t kMostInBand = 30;

  KitSkill<SK_Mercury_Active> blasts{*this};
  KitSkill<SK_Mercury_Passive_2> powerShot{*this};
  int attacks = 0;  // since the last power shot

  void CastSkill() override { Start(MarchUp()); }
  Routine MarchUp() {
    for (float y = WallY() + kStep; y < View::Top(); y += kStep) {
      for (const float x : {-4.f, -2.f, 0.f, 2.f, 4.f})
        EffectController::Instance()->SpawnFx("effects/splash_water", {x, y});
      HitAll(EnemiesInBand(y, kStep, kMostInBand), SkillAttack(blasts, blasts->damageMultiply * stats.attackPerSecond));
      PlaySfx("sfx_wave");
      CameraController::Instance()->AddShake(CameraShakeType::Light);
      co_await Seconds(kBetweenSteps);
    }
  }

  void ReleaseNormalAttack() override {
    if (!powerShot || ++attacks < powerShot->intervalAttack) return BaseHero::ReleaseNormalAttack();
    attacks = 0;
    Shoot(GetNormalAttackData(powerShot->damageMultiply),
          {.afterHit = [this](BaseBullet&, BaseUnit& victim) { SplashAround(victim); }});
  }
  void SplashAround(const BaseUnit& victim) {
    EffectController::Instance()->SpawnFx("effects/splash_water", victim.object.World());
    HitAll(EnemiesAround(victim, kSplashRadius), SkillAttack(powerShot, powerShot->splashDamage), "effects/hit");
  }
};
COMPONENT(HeroMercury)
}  // namespace
