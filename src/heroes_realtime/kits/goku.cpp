// Goku charges, then sweeps the lane with a beam. Every few seconds he flies into a rage, in which his shots multiply.
#include "heroes_realtime/hero_kit.h"

struct AS_Goku : BaseActiveSkillData {
  float damageMultiply = 0;  // each time: of what his attacks do in a second
  float intervalDamage = .2f;
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, intervalDamage, duration)
};
struct PS_GokuRage : BaseSkillData {
  float interval = 10;  // seconds between two rages
  float duration = 0;
  int bullets = 1;
  FIELDS_OF(BaseSkillData, interval, duration, bullets)
};
RECORDS(Goku, AS_Goku, PS_GokuRage)

namespace {
class HeroGoku : public BaseHero {
  static constexpr float kBeamLength = 14, kBeamWidth = 1.2f;

  KitSkill<AS_Goku> beam{*this};
  KitSkill<PS_GokuRage> temper{*this};

  void CastSkill() override { Start(FireBeam(skillDestination)); }
  Routine FireBeam(Vec2 point) {
    PlaySfx("sfx_beam");
    const Vec2 from = puppet->PartTip(weapon), way = (point - from).Normal() * kBeamLength;
    const Ref<BaseEffect> ray = EffectController::Instance()->SpawnFx("effects/beam", from);
    ray->object.Get<Line>().Join(from, from + way);
    CameraController::Instance()->AddShake(ShakeKind::MEDIUM);
    const int hits = CountHits(beam->duration, beam->intervalDamage);
    for (int hit = 0; hit < hits; ++hit) {
      co_await Seconds(beam->intervalDamage);
      HitAll(EnemiesInBox(from + way * .5f, {kBeamWidth, kBeamLength}, AngleFromUp(way)),
             SkillAttack(beam, beam->damageMultiply * stats.attackPerSecond), "effects/hit");
    }
    ray->object.Hide();
    CompleteSkill();
  }

  void OnBattleBegins() override {
    if (temper) Start(LoseTemper());
  }
  Routine LoseTemper() {
    for (;;) {
      co_await Seconds(temper->interval);
      Rage(temper, temper->duration);
      co_await Seconds(temper->duration);
    }
  }

  void ReleaseNormalAttack() override {
    const int bullets = IsRaging() ? temper->bullets : 1;
    Shoot(GetNormalAttackData(ShareOfBullet(bullets)), {.bullets = bullets, .step = 10});
  }
};
COMPONENT(HeroGoku)
}  // namespace
