// Mina lets burning phoenixes fly, and then shoots faster. Some of her shots are followed by a ball of fire.
#include "heroes_realtime/hero_kit.h"

struct AS_FirePhoenix : BaseActiveSkillData {
  int numberBullet = 1;
  float damageMultiply = 2.25f;  // of what her attacks do in a second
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
// Each whom it strikes with a wing halves what is left of its strength.
class BulletUltimateMina : public BaseBullet {
  static constexpr float kHalfBody = .55f, kMultiDamageWing = .5f;

  void Hit(BaseUnit& victim) override {
    const float aside = (victim.GetCenterBodyPoint() - object.World()).Turned(-object.angle).x;
    if (std::abs(aside) > kHalfBody * object.scale.x) attack.damageMultiply *= kMultiDamageWing;
    BaseBullet::Hit(victim);
  }
};
COMPONENT(BulletUltimateMina)

// Hurts only by its burst.
class BulletFireballMina : public BaseBullet {
  void Hit(BaseUnit&) override {}
};
COMPONENT(BulletFireballMina)

class HeroMina : public BaseHero {
public:
  FIELDS_OF(BaseHero, bird, ball)

private:
  static constexpr float kFireBallDelay = .2f, kSidePhoenix = .6f;

  KitSkill<AS_FirePhoenix> phoenix{*this};
  KitSkill<PS_FireBallSplash> fireBall{*this};
  std::string bird = "models/battle/bullets/phoenix", ball = "models/battle/bullets/bursting_fire";

  void CastSkill() override {
    PlaySfx("sfx_phoenix");
    CameraController::Instance()->AddShake(.15f, .5f);
    const auto shrinkSides = [this](BaseBullet& side, int index) {
      if (index != phoenix->numberBullet / 2) side.object.scale = side.object.scale * kSidePhoenix;
    };
    Shoot(SkillAttack(phoenix, phoenix->damageMultiply * stats.attackPerSecond, phoenix->initialDamage),
          {.model = bird,
           .bullets = phoenix->numberBullet,
           .step = 20,
           .toward = skillDestination,
           .isPiercing = true,
           .isCentred = false,
           .prepare = shrinkSides});
    buffController->TakeBuffs(phoenix.Effects().buffs);
  }

  void ReleaseNormalAttack() override {
    BaseHero::ReleaseNormalAttack();
    if (fireBall && chance.Roll(fireBall->rateFireBall)) After(kFireBallDelay, [this] { ThrowFireBall(); });
  }

  void ThrowFireBall() {
    AttackData attack = GetNormalAttackData(fireBall->percentDamageSplash);
    fireBall.Effects().PutOn(attack);
    const auto burst = [this](BaseBullet& thrown, BaseUnit&) {
      HitAll(EnemiesWithin(thrown.object.World(), fireBall->radius), thrown.attack, "effects/hit");
    };
    Shoot(attack, {.model = ball, .isQuiet = true, .afterHit = burst});
  }
};
COMPONENT(HeroMina)
}  // namespace
