// Soren charges, then sweeps the lane with a beam. Every few seconds he flies into a rage, in which his shots multiply.
#include "heroes_realtime/hero_kit.h"

// The cast runs a routine that fixes a beam's start and direction once, then hits whatever stands
// in that strip at regular intervals and completes the skill at the end. Independently, if he has
// the passive, a second routine starts when the mode is ready and ticks once a second for as long
// as it runs, setting off rages. The two meet in the hero's stats and rage state: normal attacks
// look at that state to choose their number of bullets.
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
  float increaseFireRate = 0, increaseArmorBreak = 0;
  FIELDS_OF(BaseSkillData, interval, duration, bullets, increaseFireRate, increaseArmorBreak)
};
RECORDS(Goku, AS_Goku, PS_GokuRage)

namespace {
class HeroGoku : public BaseHero {
  static constexpr float kBeamLength = 14, kBeamWidth = 1.2f;

  KitSkill<AS_Goku> beam{*this};
  KitSkill<PS_GokuRage> temper{*this};

  void BeginCast() override { EffectController::Instance()->SpawnFx("effects/charge", GetCenterBodyPoint()); }
  void CastSkill() override { Start(FireBeam()); }
  Routine FireBeam() {
    PlaySfx("sfx_beam");
    // Both are taken once, so neither the picture nor the damage follows him if he moves or turns
    // during the beam.
    const Vec2 from = puppet->PartTip(weapon), way = SkillHeading() * kBeamLength;
    const Ref<BaseEffect> ray = EffectController::Instance()->SpawnFx("effects/beam", from);
    ray->object.Get<Line>().Join(from, from + way);
    CameraController::Instance()->AddShake(.15f, beam->duration);
    const int hits = CountHits(beam->duration, beam->intervalDamage);
    for (int hit = 0; hit < hits; ++hit) {
      co_await Seconds(beam->intervalDamage);
      // The box is placed by its centre, hence half the way: 7 units ahead for a beam of 14.
      // Enemies are looked up anew at each hit, so one who walks in later is hit from then on.
      HitAll(EnemiesInBox(from + way * .5f, {kBeamWidth, kBeamLength}, AngleFromUp(way)),
             SkillAttack(beam, beam->damageMultiply * stats.attackPerSecond), "effects/hit");
    }
    PlaySfx("sfx_beam_end");
    ray->object.Hide();
    CompleteSkill();
  }

  void OnInitModeDone() override {
    if (temper) Start(LoseTemper());
  }
  Routine LoseTemper() {
    for (float calm = 0;;) {  // seconds, with the one that begins now
      // While he rages the count stands still, because ++calm is not reached. The first pass
      // counts at once: with an interval of 10 the first rage comes on the tenth pass, about 9
      // seconds after the start.
      if (!IsRaging() && ++calm >= temper->interval) {
        calm = 0;
        Rage({{StatsModifierType::ATTACK_SPEED, temper->increaseFireRate},
              {StatsModifierType::DEF_BREAK, temper->increaseArmorBreak}},
             temper->duration);
      }
      co_await Seconds(1);
    }
  }

  void ReleaseNormalAttack() override {
    const int bullets = IsRaging() ? temper->bullets : 1;
    Shoot(GetNormalAttackData(ShareOfBullet(bullets)), {.bullets = bullets, .step = 10, .isCentred = false});
  }
};
COMPONENT(HeroGoku)
}  // namespace
