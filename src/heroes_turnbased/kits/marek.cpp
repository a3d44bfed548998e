// Marek's light strikes the front line and may stun it; then it heals whoever of his team has the fewest HP.
#include "heroes_turnbased/hero_kit_tb.h"

// Strikes the enemies in front, or random ones in their place, with a chance to stun, and follows
// with one heal for his team. The heal is measured by his attack, not by the damage dealt. Apart
// from the ultimate, a hit that leaves him low on HP can raise his attack for a while.
struct SK_MarekActiveTB : UltimateTB {
  float rateStun = 0, hpRestoreByAttack = 0;
  int durationStun = 0;
  FIELDS_OF(UltimateTB, rateStun, durationStun, hpRestoreByAttack)
};
struct SK_MarekPassiveTB_2 : BaseSkillData {
  float hpPercentTrigger = 0, buffAttack = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, hpPercentTrigger, buffAttack, durationBuff)
};
RECORDS(MarekTB, SK_MarekActiveTB, SK_MarekPassiveTB_2)

namespace {
class HeroMarekTB : public BaseHeroTB {
  KitSkillTB<SK_MarekActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_MarekPassiveTB_2> skillDataTriggerLowHp{*this};
  // Passed to FellTo with the threshold at each hit he survives, so it has to outlast the single
  // hit.
  bool isTriggeredPassive2 = false;

  UnitsTB GetActiveSkillTargets() override { return FrontElseRandom(skillDataUltimate->targets); }

  Routine CastSkill() override {
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                      .crowdControl = {Control(CrowdControlType::STUN, skillDataUltimate->durationStun,
                                                               skillDataUltimate->rateStun)}}));
    // He is among the allies here, so he may be the one healed. There is one heal however many
    // enemies were struck: 300 attack with a factor of 2 asks for 600.
    HealAll(Weakest(Allies(), 1), stats.attackTB * skillDataUltimate->hpRestoreByAttack);
    PlayImpact();
    co_await Seconds(.35f);
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    // The passive is tested first, so its threshold is read only if he has it.
    if (skillDataTriggerLowHp && FellTo(skillDataTriggerLowHp->hpPercentTrigger, isTriggeredPassive2))
      TakeBuffs(
          {Change(Stat::ATTACK_PERCENT_TB, skillDataTriggerLowHp->buffAttack, skillDataTriggerLowHp->durationBuff)});
  }
};
COMPONENT(HeroMarekTB)
}  // namespace
