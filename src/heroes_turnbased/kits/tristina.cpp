// Tristina's rockets fall on the front line and set it on fire. Her shots take armour for herself.
#include "heroes_turnbased/hero_kit_tb.h"

// Deals burning damage with the ultimate and shifts defence with normal attacks. CastSkill() waits
// for the rockets to drop, then strikes all targets with one shared attack that carries the burn.
// If she has the passive, GetNormalAttackData() puts the loss of defence on the target and
// ReleaseNormalAttack() raises her own.
struct SK_TristinaActiveTB : UltimateTB {
  float damageBurn = 0;
  int durationBurn = 0;
  FIELDS_OF(UltimateTB, damageBurn, durationBurn)
};
struct SK_TristinaPassiveTB_1 : BaseSkillData {
  // Both are stored as positive numbers; the sign of defDecrease is turned where the debuff is
  // built.
  float defDecrease = 0, defIncrease = 0;
  int durationDebuff = 0, durationBuff = 0;
  FIELDS_OF(BaseSkillData, defDecrease, durationDebuff, defIncrease, durationBuff)
};
RECORDS(TristinaTB, SK_TristinaActiveTB, SK_TristinaPassiveTB_1)

namespace {
class HeroTristinaTB : public BaseHeroTB {
  KitSkillTB<SK_TristinaActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_TristinaPassiveTB_1> skillDataDebuff{*this};

  UnitsTB GetActiveSkillTargets() override { return FrontElseRandom(skillDataUltimate->targets); }

  Routine CastSkill() override {
    co_await Drop(skillTargets, .5f);
    const auto burn = Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BURN, skillDataUltimate->durationBurn,
                          skillDataUltimate->damageBurn);
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .damageOverTime = {burn}}));
    PlayImpact(CameraShakeType::Medium);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataDebuff)
      attack.debuffs = {Change(Stat::DEF_PERCENT_TB, -skillDataDebuff->defDecrease, skillDataDebuff->durationDebuff)};
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // The buff is given at release, once for each attack, and does not depend on what the shot
    // does to its target.
    if (skillDataDebuff)
      TakeBuffs({Change(Stat::DEF_PERCENT_TB, skillDataDebuff->defIncrease, skillDataDebuff->durationBuff)});
  }
};
COMPONENT(HeroTristinaTB)
}  // namespace
