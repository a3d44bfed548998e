// Jessie leaps at the weakest in front and may stun him. Every hit that she lands heals her.
#include "heroes_turnbased/hero_kit_tb.h"

// BeginSkill brings her to the target through CastAtTarget, CastSkill strikes once and then
// withdraws. Her healing is not part of either attack: it hangs on OnHeroTakeDamage, which sees
// the hits as they are reported. A normal attack also raises her crit rate when she has that
// passive.
struct SK_JessieTB_Active : UltimateTB {
  float rateStun = 0;
  int durationStun = 0;
  FIELDS_OF(UltimateTB, rateStun, durationStun)
};
struct SK_JessieTB_Passive_1 : BaseSkillData {
  float buffCritRate = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, buffCritRate, durationBuff)
};
struct SK_JessieTB_Passive_2 : BaseSkillData {
  float percentAttackHeal = 0;
  FIELDS_OF(BaseSkillData, percentAttackHeal)
};
RECORDS(JessieTB, SK_JessieTB_Active, SK_JessieTB_Passive_1, SK_JessieTB_Passive_2)

namespace {
class HeroJessieTB : public BaseHeroTB {
  KitSkillTB<SK_JessieTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_JessieTB_Passive_1> skillDataAttackBuff{*this};
  KitSkillTB<SK_JessieTB_Passive_2> skillDataCritHeal{*this};

  Routine BeginSkill() override { return CastAtTarget(); }
  UnitsTB GetActiveSkillTargets() override { return Weakest(FrontElseAll(), 1); }

  Routine CastSkill() override {
    // This takes the front of the list without a check, so the cast must not start without a
    // target.
    skillTargets.front()->TakeAttack(
        Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                  .crowdControl = {
                      Control(CrowdControlType::STUN, skillDataUltimate->durationStun, skillDataUltimate->rateStun)}}));
    co_await Withdraw(CameraShakeType::Medium);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (skillDataAttackBuff)
      TakeBuffs({Change(Stat::CRIT_RATE_TB, skillDataAttackBuff->buffCritRate, skillDataAttackBuff->durationBuff)});
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // The kind of attack and whether it was critical are not asked. The heal depends on her attack
    // and not on the damage done: attack 300 and .1 give 30 for a light hit and a heavy one alike.
    if (skillDataCritHeal && IsMine(hit)) GetHeal(stats.attackTB * skillDataCritHeal->percentAttackHeal);
  }
};
COMPONENT(HeroJessieTB)
}  // namespace
