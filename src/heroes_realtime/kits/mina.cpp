// Mina lets burning phoenixes fly, and then shoots faster. Some of her shots are followed by a ball of fire.
#include "heroes_realtime/hero_kit.h"

struct AS_FirePhoenix : BaseActiveSkillData {
  int numberBullet = 1;
  float damageMultiply = 0;  // of what her attacks do in a second
  FIELDS_OF(BaseActiveSkillData, numberBullet, damageMultiply)
};
struct PS_FireBallSplash : BaseSkillData {
  float rateFireBall = 0;
  float percentDamageSplash = .35f;
  float radius = 1.5f;
  FIELDS_OF(BaseSkillData, rateFireBall, percentDamageSplash, radius)
};
RECORDS(Mina, AS_FirePhoenix, PS_FireBallSplash)

namespace {
class HeroMina : public BaseHero {
  static constexpr float kFireBallDelay = .2f, kFireBallFlight = .35f;

  KitSkill<AS_FirePhoenix> phoenix{*this};
  KitSkill<PS_FireBallSplash> fireBall{*this};

  void CastSkill() override {
    PlaySfx("sfx_phoenix");
    CameraController::Instance()->AddShake(ShakeKind::LIGHT);
    Shoot(SkillAttack(phoenix, phoenix->damageMultiply * stats.attackPerSecond),
          {.model = "models/battle/bullets/phoenix",
           .bullets = phoenix->numberBullet,
           .step = 20,
           .toward = skillDestination,
           .isPiercing = true});
    buffController->TakeBuffs(phoenix.Effects().buffs);
  }

  void ReleaseNormalAttack() override {
    BaseHero::ReleaseNormalAttack();
    if (fireBall && chance.Roll(fireBall->rateFireBall)) After(kFireBallDelay, [this] { ThrowFireBall(); });
  }

  void ThrowFireBall() {
    if (!target) return;
    const Vec2 point = target->GetCenterBodyPoint();
    ThrowTo(point, "models/battle/bullets/fire_ball", kFireBallFlight, [this, point] {
      EffectController::Instance()->SpawnFx("effects/fire_burst", point);
      AttackData burst = GetNormalAttackData(fireBall->percentDamageSplash);
      fireBall.Effects().PutOn(burst);
      HitAll(EnemiesWithin(point, fireBall->radius), burst, "effects/hit");
    });
  }
};
COMPONENT(HeroMina)
}  // namespace
