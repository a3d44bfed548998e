// Karen's heavy bolt flies to the back line, and her aim gets better with each. Every fallen enemy spurs her on.
#include "heroes_turnbased/hero_kit_tb.h"

// Builds up a shooter's stats from three sources: her own ultimate, a hit that leaves her low on
// HP, and the death of an enemy. CastSkill takes the accuracy buff, lets the bolt fly and only
// then strikes, while the two passives wait in the hit and death callbacks. Each buff runs out by
// the duration in its own record.
struct SK_KarenActiveTB : UltimateTB {
  float accuracyIncrease = 0;
  int durationBuff = 0;
  FIELDS_OF(UltimateTB, accuracyIncrease, durationBuff)
};
struct SK_KarenPassiveTB_1 : BaseSkillData {
  float hpPercentTrigger = 0, defPierceIncrease = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, hpPercentTrigger, defPierceIncrease, durationBuff)
};
struct SK_KarenPassiveTB_2 : BaseSkillData {
  float attackIncrease = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, attackIncrease, duration)
};
RECORDS(KarenTB, SK_KarenActiveTB, SK_KarenPassiveTB_1, SK_KarenPassiveTB_2)

namespace {
class HeroKarenTB : public BaseHeroTB {
  KitSkillTB<SK_KarenActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_KarenPassiveTB_1> skillDataTriggerBuff{*this};
  KitSkillTB<SK_KarenPassiveTB_2> skillDataIncreaseAttack{*this};
  // Lasts from one hit to the next: FellTo gets it with the threshold each time she survives, and
  // nothing else here touches it.
  bool isTriggeredPassive1 = false;

  UnitsTB GetActiveSkillTargets() override { return BackElseRandom(skillDataUltimate->targets); }

  Routine CastSkill() override {
    // Taken before the attack is built and struck, so the blow of this same cast already comes
    // after it.
    TakeBuffs({Change(Stat::ACCURACY_TB, skillDataUltimate->accuracyIncrease, skillDataUltimate->durationBuff,
                      {.maxStacks = 3})});
    ShakeCamera(CameraShakeType::Medium);
    // The flight is awaited, so the damage falls when the bolt arrives and not when it leaves.
    co_await Shoot(skillTargets, .3f);
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
    co_await Seconds(.2f);
    PlayImpact();
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    if (skillDataTriggerBuff && FellTo(skillDataTriggerBuff->hpPercentTrigger, isTriggeredPassive1))
      TakeBuffs(
          {Change(Stat::DEF_BREAK_TB, skillDataTriggerBuff->defPierceIncrease, skillDataTriggerBuff->durationBuff)});
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    // Who made the kill isn't asked, only that the victim was no ally. The duration is also the
    // stack limit, so a buff of 2 turns stacks at most twice.
    if (skillDataIncreaseAttack && !IsAlly(*hit.victim))
      TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataIncreaseAttack->attackIncrease,
                        skillDataIncreaseAttack->duration, {.maxStacks = skillDataIncreaseAttack->duration})});
  }
};
COMPONENT(HeroKarenTB)
}  // namespace
