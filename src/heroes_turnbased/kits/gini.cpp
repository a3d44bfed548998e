// Gini hurts nobody with her ultimate: she cheers her back line on. Her attacks may heal whoever needs it most.
#include "heroes_turnbased/hero_kit_tb.h"

// Her ultimate raises attack and speed of the allies that GetBuffTargets picks and never looks at
// skillTargets, which fits NeedsTargets being false. Her normal attack runs as in the base class
// and may then heal one ally.
struct SK_GiniActiveTB : UltimateTB {
  float attackIncrease = 0, speedIncrease = 0;
  int durationBuff = 0;
  FIELDS_OF(UltimateTB, attackIncrease, speedIncrease, durationBuff)
};
struct SK_GiniPassiveTB_1 : BaseSkillData {
  float rateHeal = 0, hpHealByAttack = 0;
  FIELDS_OF(BaseSkillData, rateHeal, hpHealByAttack)
};
RECORDS(GiniTB, SK_GiniActiveTB, SK_GiniPassiveTB_1)

namespace {
class HeroGiniTB : public BaseHeroTB {
  KitSkillTB<SK_GiniActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_GiniPassiveTB_1> skillDataNormalAttack{*this};

  bool NeedsTargets() const override { return false; }

  UnitsTB GetBuffTargets() const {
    // When no hero is left alive in the back line, the buffs go to all of Allies() instead of to
    // nobody.
    const UnitsTB back = mode->GetAliveBacklineHeroes(isTeamA);
    return back.empty() ? Allies() : back;
  }

  Routine CastSkill() override {
    for (const Ref<BaseUnitTB>& ally : GetBuffTargets()) {
      ally->TakeBuffs(
          {Change(Stat::ATTACK_PERCENT_TB, skillDataUltimate->attackIncrease, skillDataUltimate->durationBuff),
           Change(Stat::SPEED_PERCENT_TB, skillDataUltimate->speedIncrease, skillDataUltimate->durationBuff)});
      Fx("effects/level_up", *ally);
    }
    co_await Seconds(.5f);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // The passive is tested first because rateHeal is read through it. The heal grows with her own
    // attack, not with the ally's health: attack 200 and hpHealByAttack .5 give 100.
    if (skillDataNormalAttack && chance.Roll(skillDataNormalAttack->rateHeal))
      HealAll(Weakest(Allies(), 1), stats.attackTB * skillDataNormalAttack->hpHealByAttack);
  }
};
COMPONENT(HeroGiniTB)
}  // namespace
