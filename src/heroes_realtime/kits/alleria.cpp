// Fenna looses power arrows that pierce, push back and weaken all on their way. Some of her shots become two quick
// fans.
#include "heroes_realtime/hero_kit.h"

struct SK_Alleria_Active : BaseActiveSkillData {
  int totalArrows = 2;
  float damageMultiply = 0;  // of each arrow: of what her attacks do in a second
  FIELDS_OF(BaseActiveSkillData, totalArrows, damageMultiply)
};
struct SK_Alleria_Passive_1 : BaseSkillData {
  float rate = 0;
  FIELDS_OF(BaseSkillData, rate)
};
RECORDS(Alleria, SK_Alleria_Active, SK_Alleria_Passive_1)

namespace {
class HeroAlleria : public BaseHero {
  static constexpr float kBetweenPowerArrows = .45f, kBetweenFans = .15f;  // seconds
  static constexpr float kArrowOfFan = .8f;

  KitSkill<SK_Alleria_Active> powerArrows{*this};
  KitSkill<SK_Alleria_Passive_1> fans{*this};

  void CastSkill() override { Start(ShootPowerArrows()); }
  Routine ShootPowerArrows() {
    const Vec2 point = skillDestination;
    for (int arrow = 0; arrow < powerArrows->totalArrows; ++arrow) {
      if (arrow > 0) {
        co_await Seconds(kBetweenPowerArrows);
        ReleaseSkill();  // each arrow counts as a skill
      }
      PlaySfx("sfx_power_arrow");
      Shoot(SkillAttack(powerArrows, powerArrows->damageMultiply * stats.attackPerSecond, powerArrows->initialDamage),
            {.model = "models/battle/bullets/power_arrow", .toward = point, .speedMultiply = 1.5f, .isPiercing = true});
    }
  }

  void ReleaseNormalAttack() override {
    if (!fans || !RollVolleys(fans->rate)) return BaseHero::ReleaseNormalAttack();
    Start(ShootFans());
  }
  Routine ShootFans() {
    Shoot(GetNormalAttackData(kArrowOfFan), {.bullets = 3});
    co_await Seconds(kBetweenFans);
    Shoot(GetNormalAttackData(kArrowOfFan), {.bullets = 3});
  }
};
COMPONENT(HeroAlleria)
}  // namespace
