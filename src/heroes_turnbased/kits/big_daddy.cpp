// Boulder digs in and pounds the front line, which may be stunned. His attacks spray the back line.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_BigDaddyActiveTB : UltimateTB {
  float rateStun = 0, defIncrease = 0;
  int durationStun = 0, durationBuff = 0;
  FIELDS_OF(UltimateTB, rateStun, durationStun, defIncrease, durationBuff)
};
// He gets one of the two by where he stands: critIncrease in front, hpIncrease at the back.
struct SK_BigDaddyPassiveTB_1 : BaseSkillData {
  float critIncrease = 0, hpIncrease = 0;
  FIELDS_OF(BaseSkillData, critIncrease, hpIncrease)
};
struct SK_BigDaddyPassiveTB_2 : BaseSkillData {
  float damageMultiply = 0, rateStun = 0;
  int targets = 0, durationStun = 0;
  FIELDS_OF(BaseSkillData, targets, damageMultiply, rateStun, durationStun)
};
RECORDS(BigDaddyTB, SK_BigDaddyActiveTB, SK_BigDaddyPassiveTB_1, SK_BigDaddyPassiveTB_2)

namespace {
class HeroBigDaddyTB : public BaseHeroTB {
  KitSkillTB<SK_BigDaddyActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_BigDaddyPassiveTB_1> skillDataIncreaseStats{*this};
  KitSkillTB<SK_BigDaddyPassiveTB_2> skillDataNormalAttack{*this};

  UnitsTB GetActiveSkillTargets() override { return FrontElseRandom(skillDataUltimate->targets); }
  // The cast is of use without a target too: the defence buff is his own, and the loop over
  // skillTargets then simply does nothing.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    co_await Barrage();
    // Time passes during the barrage and he may die in it. Ending the routine here keeps a dead
    // hero from buffing himself and striking.
    if (IsDead()) co_return;
    // Taken before the attack, so his defence is already raised when the blows land.
    TakeBuffs({Change(Stat::DEF_PERCENT_TB, skillDataUltimate->defIncrease, skillDataUltimate->durationBuff)});
    AttackAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                      .crowdControl = {Control(CrowdControlType::STUN, skillDataUltimate->durationStun,
                                                               skillDataUltimate->rateStun)}}));
    for (const Ref<BaseUnitTB>& target : skillTargets) target->figure->SpawnImpact("effects/explosion");
    co_await Seconds(.5f);
  }

  // The same passive decides here whom he attacks and in GetNormalAttackData how hard, so both
  // change together when it is unlocked. While it is locked both fall back to the base class.
  UnitsTB GetNormalAttackTargets() override {
    return skillDataNormalAttack ? BackElseRandom(skillDataNormalAttack->targets)
                                 : BaseHeroTB::GetNormalAttackTargets();
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataNormalAttack) return attack;
    // The multiplier and the control list replace those of the base class. As the passive strikes
    // several targets, its own factor counts for each of them: .6 against 2 targets makes two
    // blows of .6.
    attack.damageMultiply = skillDataNormalAttack->damageMultiply;
    attack.crowdControl = {
        Control(CrowdControlType::STUN, skillDataNormalAttack->durationStun, skillDataNormalAttack->rateStun)};
    return attack;
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (!skillDataIncreaseStats) return;
    // His place is looked at when the stats load. A change of place shows in his stats only after
    // another ReloadStats.
    if (IsFrontline()) AddModifier({Stat::CRIT_RATE_TB, skillDataIncreaseStats->critIncrease});
    if (IsBackline()) AddModifier({Stat::MAX_HP_PERCENT_TB, skillDataIncreaseStats->hpIncrease});
  }
};
COMPONENT(HeroBigDaddyTB)
}  // namespace
