// DrStrange slows time for all enemies, while a circle in the middle of the field sends out rings of missiles.
#include "heroes_realtime/hero_kit.h"

struct AS_TimeStop : BaseActiveSkillData {
  float duration = 0;
  float intervalDealDamage = .4f;
  int numberMagicCircles = 0;         // missiles in a ring
  float damageMultiplyPerCircle = 2;  // of an attack
  float debuffSpeed = 0, debuffFireRate = 0;
  FIELDS_OF(BaseActiveSkillData, duration, intervalDealDamage, numberMagicCircles, damageMultiplyPerCircle, debuffSpeed,
            debuffFireRate)
};
RECORDS(DrStrange, AS_TimeStop)

namespace {
class HeroDrStrange : public BaseHero {
  KitSkill<AS_TimeStop> timeStop{*this};

  void CastSkill() override {
    PlaySfx("sfx_time");
    Start(SlowTime());
  }

  Routine SlowTime() {
    const Ref<BaseEffect> circle = EffectController::Instance()->SpawnFx("effects/magic_circle", View::camera);
    SetTimeOfEnemies(1 - timeStop->debuffSpeed, 1 - timeStop->debuffFireRate);
    const int rings = CountHits(timeStop->duration, timeStop->intervalDealDamage);
    for (int ring = 0; ring < rings; ++ring) {
      co_await Seconds(timeStop->intervalDealDamage);
      SendRing(View::camera);
    }
    SetTimeOfEnemies(1, 1);
    circle->object.Hide();
  }

  static void SetTimeOfEnemies(float speed, float fireRate) {
    GameController::Instance()->enemySpeedTimeScale = speed;
    GameController::Instance()->enemyFireRateTimeScale = fireRate;
  }

  void SendRing(Vec2 from) {
    AttackData attack = SkillAttack(timeStop, timeStop->damageMultiplyPerCircle);
    attack.critType = AttackCritType::Critable;
    for (int i = 0; i < timeStop->numberMagicCircles; ++i)
      BaseBullet::Fire(bullet, {.from = from,
                                .angle = 360 * float(i) / float(timeStop->numberMagicCircles),
                                .attack = attack,
                                .isPiercing = true});
  }
};
COMPONENT(HeroDrStrange)
}  // namespace
