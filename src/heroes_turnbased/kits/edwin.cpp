// Edwin throws a burst of daggers at the weakest enemy and lives on what it costs him. His attacks leave wounds.
#include "heroes_turnbased/hero_kit_tb.h"

// One StrikeAll in CastSkill deals the damage of the ultimate, while the healing sits apart in
// OnHeroTakeDamage, which picks his own active-skill hits out of the reported ones. His normal
// attack gets its bleed from GetNormalAttackData, and ReleaseNormalAttack then raises his crit
// rate. Both hang on the same passive and are left out while skillDataBleed tests false.
struct SK_EdwinActiveTB : UltimateTB {
  float hpRestoreByAttack = 0;
  FIELDS_OF(UltimateTB, hpRestoreByAttack)
};
struct SK_EdwinPassiveTB_1 : BaseSkillData {
  float damageBleed = 0, critIncrease = 0;
  int durationBleed = 0, bleedMaxStacks = 0, durationBuffCrit = 0, buffMaxStacks = 0;
  FIELDS_OF(BaseSkillData, damageBleed, durationBleed, bleedMaxStacks, critIncrease, durationBuffCrit, buffMaxStacks)
};
RECORDS(EdwinTB, SK_EdwinActiveTB, SK_EdwinPassiveTB_1)

namespace {
class HeroEdwinTB : public BaseHeroTB {
  KitSkillTB<SK_EdwinActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_EdwinPassiveTB_1> skillDataBleed{*this};

  UnitsTB GetActiveSkillTargets() override { return Weakest(Enemies(), skillDataUltimate->targets); }

  // The daggers only show it: one blow does the damage, before the last of them is there.
  Routine CastSkill() override {
    constexpr int kDaggers = 5;
    constexpr float kFlight = .3f;
    for (int dagger = 0; dagger < kDaggers; ++dagger) {
      PlayRelease();
      Shoot(skillTargets, kFlight);
      // The targets are copied into the lambda because it runs .3 s later, when the loop has
      // already moved on to other daggers.
      Later(kFlight, [this, targets = skillTargets] { Reel(targets, figure->impactNormal); });
      co_await Seconds(.15f);
    }
    // Five throws .15 s apart bring the blow to .75 s. The last dagger leaves at .6 s and lands at
    // .9 s, so the .25 s wait below holds the skill until 1.0 s, past that landing.
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
    co_await Seconds(.25f);
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // The heal is a share of the damage done: at .3, a hit of 200 gives back 60. The bleed is
    // tagged PASSIVE_SKILL, so its ticks do not heal him.
    if (IsMine(hit) && hit.attackType == AttackTypeTB::ACTIVE_SKILL)
      GetHeal(hit.damage * skillDataUltimate->hpRestoreByAttack);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataBleed)
      attack.damageOverTime = {Dot(AttackTypeTB::PASSIVE_SKILL, DamageOverTimeType::BLEED,
                                   skillDataBleed->durationBleed, skillDataBleed->damageBleed,
                                   {.maxStacks = skillDataBleed->bleedMaxStacks})};
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (skillDataBleed)
      TakeBuffs({Change(Stat::CRIT_RATE_TB, skillDataBleed->critIncrease, skillDataBleed->durationBuffCrit,
                        {.maxStacks = skillDataBleed->buffMaxStacks})});
  }
};
COMPONENT(HeroEdwinTB)
}  // namespace
