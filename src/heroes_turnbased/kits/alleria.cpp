// Fenna's arrows fly to the back line and leave it bleeding.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_AlleriaActiveTB : UltimateTB {
  float damageBleed = 0;
  int durationBleed = 0;
  FIELDS_OF(UltimateTB, damageBleed, durationBleed)
};
RECORDS(AlleriaTB, SK_AlleriaActiveTB)

namespace {
class HeroAlleriaTB : public BaseHeroTB {
  KitSkillTB<SK_AlleriaActiveTB> skillDataUltimate{*this};

  UnitsTB GetActiveSkillTargets() override { return BackElseRandom(skillDataUltimate->targets); }

  Routine CastSkill() override {
    ShakeCamera(CameraShakeType::Medium);
    // The routine goes on only when the wait for the shots is over, so the damage comes after the
    // arrows and not with their release.
    co_await Shoot(skillTargets, .35f);
    // Made once and given to all targets alike, since neither its duration nor its damage depends
    // on who is hit.
    const auto bleed = Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BLEED, skillDataUltimate->durationBleed,
                           skillDataUltimate->damageBleed);
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .damageOverTime = {bleed}}));
    PlayImpact();
  }
};
COMPONENT(HeroAlleriaTB)
}  // namespace
