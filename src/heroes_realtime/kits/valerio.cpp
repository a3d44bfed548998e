// Valerio lets arrows rain on a strip of the lane. He shoots three at once, and the middle one may burst into many.
#include "heroes_realtime/hero_kit.h"

struct AS_RainOfArrow : BaseActiveSkillData {
  float duration = 0;
  float interval = .5f;
  float totalDamageMultiply = 0;  // of the whole rain: of what his attacks do in a second

  // Rounded to the nearest whole wave, so 2.9 seconds at .5 give 5.8 and thus 6 waves.
  // DamageOfWave divides by the result and therefore needs a duration of at least half an
  // interval.
  int Waves() const { return int(std::lround(duration / interval)); }
  // The total is shared out evenly, so a shorter interval makes more and weaker waves, not a
  // stronger rain: 12 over 6 waves is 2 each, over 12 waves 1 each.
  float DamageOfWave() const { return totalDamageMultiply / float(Waves()); }
  void AddNumbers(NamedNumbers& numbers) const override {
    numbers.Add("waves", float(Waves()));
    numbers.Add("damageOfWave", DamageOfWave());
  }
  FIELDS_OF(BaseActiveSkillData, duration, interval, totalDamageMultiply)
};
struct PS_ValerioMultiArrow : BaseSkillData {
  float ratePierce = 0;
  FIELDS_OF(BaseSkillData, ratePierce)
};
struct PS_SplitArrows : BaseSkillData {
  float rate = 0;
  int arrows = 0;
  float damageMultiply = 0;  // of an attack
  FIELDS_OF(BaseSkillData, rate, arrows, damageMultiply)
};
RECORDS(Valerio, AS_RainOfArrow, PS_ValerioMultiArrow, PS_SplitArrows)

namespace {
class HeroValerio : public BaseHero {
  static constexpr int kArrowsInWave = 20;                   // only seen: the whole strip is hit
  static constexpr float kFallSeconds = .35f, kShift = .5f;  // to the left
  static constexpr float kOuterArrows = .35f;

  KitSkill<AS_RainOfArrow> rain{*this};
  KitSkill<PS_ValerioMultiArrow> multiArrow{*this};
  KitSkill<PS_SplitArrows> splitArrows{*this};

  void CastSkill() override { Start(Rain(skillDestination.y)); }
  Routine Rain(float y) {
    for (int wave = 0; wave < rain->Waves(); ++wave) {
      for (int arrow = 0; arrow < kArrowsInWave; ++arrow) DropArrow(y);
      // The hit waits as long as the arrows fall, so that it comes when they land. The loop
      // doesn't wait for it: at an interval of .5 a wave lands .15 seconds before the next one
      // starts, and at less than .35 the waves overlap.
      After(kFallSeconds, [this] {
        // The attack is made up at the landing, so a change of attackPerSecond during the rain
        // counts for the waves still to come.
        HitAll(EnemiesInBand(skillDestination.y, rain->height),
               SkillAttack(rain, rain->DamageOfWave() * stats.attackPerSecond));
        PlaySfx("sfx_power_arrow");
        CameraController::Instance()->AddShake(CameraShakeType::Light);
      });
      co_await Seconds(rain->interval);
    }
  }
  void DropArrow(float y) {
    const Vec2 point{looks.Range(View::Left(), View::Right()) - kShift, y + rain->height * looks.Range(-.5f, .5f)};
    DropOn(point, "models/battle/bullets/falling_arrow", kFallSeconds,
           [point] { EffectController::Instance()->SpawnFx("effects/dust", point); });
  }

  void ReleaseNormalAttack() override {
    if (!multiArrow) return BaseHero::ReleaseNormalAttack();
    AttackData sides = GetNormalAttackData(kOuterArrows);
    // This type keeps the outer arrows from splitting, since the test in split wants
    // NORMAL_ATTACK.
    sides.type = DamageType::UNKNOWN;
    const auto split = [this](BaseBullet& shot, BaseUnit& victim) {
      // The roll comes last, so chance is only drawn for a hit that can split, and rate is only
      // read when he has the passive.
      if (splitArrows && shot.attack.type == DamageType::NORMAL_ATTACK && chance.Roll(splitArrows->rate))
        SplitAllRound(shot, victim, splitArrows->arrows, splitArrows->damageMultiply);
    };
    // Piercing is rolled once for the volley, not for each arrow. With 1 for the middle and .35
    // for either side, all three together are worth 1.7 attacks.
    ShootThree(GetNormalAttackData(1), sides, {.isPiercing = chance.Roll(multiArrow->ratePierce), .afterHit = split});
  }
};
COMPONENT(HeroValerio)
}  // namespace
