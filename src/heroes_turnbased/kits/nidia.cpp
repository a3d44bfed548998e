// Nidia's arrows strike the front line, the strong harder than others. Her attacks may leave a thorn.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate lets the arrows fly first and deals damage afterwards, target by target, with a
// higher multiplier against STRENGTH units. Normal attacks keep the base data and gain a chance of
// bleeding when the passive is there. The class keeps no state between calls.
struct SK_NidiaActiveTB : UltimateTB {
  float damageExtraToStrength = 0;
  FIELDS_OF(UltimateTB, damageExtraToStrength)
};
struct SK_NidiaPassiveTB_2 : BaseSkillData {
  float rateBleed = 0, damageMultiply = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, rateBleed, damageMultiply, duration)
};
RECORDS(NidiaTB, SK_NidiaActiveTB, SK_NidiaPassiveTB_2)

namespace {
class HeroNidiaTB : public BaseHeroTB {
  KitSkillTB<SK_NidiaActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_NidiaPassiveTB_2> skillDataBleedingShot{*this};

  UnitsTB GetActiveSkillTargets() override { return FrontElseRandom(skillDataUltimate->targets); }

  Routine CastSkill() override {
    // The blows wait until Shoot is done, so no target is hurt before its arrow has flown.
    co_await Shoot(skillTargets, .35f);
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      // The extra is added to the multiplier, not multiplied with it: 2 and 0.5 make 2.5 against
      // STRENGTH, and 2 against others. That is why each target gets an attack of its own.
      const float more =
          target->attributeType == AttributeType::STRENGTH ? skillDataUltimate->damageExtraToStrength : 0;
      Strike(*target,
             Ultimate({.damageMultiply = skillDataUltimate->damageMultiply + more, .critType = AttackCritType::None}));
    }
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataBleedingShot)
      attack.damageOverTime = {Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BLEED,
                                   skillDataBleedingShot->duration, skillDataBleedingShot->damageMultiply,
                                   {.chance = skillDataBleedingShot->rateBleed})};
    return attack;
  }
};
COMPONENT(HeroNidiaTB)
}  // namespace
