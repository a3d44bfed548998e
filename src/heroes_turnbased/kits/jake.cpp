// Jake's slug of ice may freeze the fastest enemy. When he is hard pressed, his whole team closes ranks.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate picks enemies by speed, waits for the shot and then deals damage and a possible
// freeze in one attack. Apart from that, OnSurvivedHit watches his health and gives his allies a
// defence buff when FellTo reports that it has dropped to the trigger.
struct SK_JakeActiveTB : UltimateTB {
  float rateFreeze = 0;
  int durationFreeze = 0;
  FIELDS_OF(UltimateTB, rateFreeze, durationFreeze)
};
struct SK_JakePassiveTB_3 : BaseSkillData {
  float hpPercentTrigger = 0, defenseIncrease = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, hpPercentTrigger, defenseIncrease, duration)
};
RECORDS(JakeTB, SK_JakeActiveTB, SK_JakePassiveTB_3)

namespace {
class HeroJakeTB : public BaseHeroTB {
  KitSkillTB<SK_JakeActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_JakePassiveTB_3> skillDataTriggerBuff{*this};
  bool isTriggeredPassive3 = false;

  UnitsTB GetActiveSkillTargets() override { return Highest(Enemies(), skillDataUltimate->targets, &Stats::speedTB); }

  Routine CastSkill() override {
    ShakeCamera(.15f, .5f);
    // The shot is awaited, so the damage and the impact come only once its .35 s flight is over.
    co_await Shoot(skillTargets, .35f);
    StrikeAll(skillTargets,
              Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                        .crowdControl = {Control(CrowdControlType::FREEZE, skillDataUltimate->durationFreeze,
                                                 skillDataUltimate->rateFreeze)}}));
    PlayImpact();
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    // The passive is tested first, as the trigger is read through it. The flag belongs to him and
    // goes along with each call, so FellTo can tell a first fall from a later one.
    if (skillDataTriggerBuff && FellTo(skillDataTriggerBuff->hpPercentTrigger, isTriggeredPassive3))
      BuffAllies({Change(Stat::DEF_PERCENT_TB, skillDataTriggerBuff->defenseIncrease, skillDataTriggerBuff->duration)});
  }
};
COMPONENT(HeroJakeTB)
}  // namespace
