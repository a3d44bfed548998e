// Kain walks up to the weakest enemy, wherever he stands, and leaves him bleeding. His bombs weaken.
#include "heroes_turnbased/hero_kit_tb.h"

// Sends a hero to the enemies with the least left, strikes the first of them with a blow that
// carries a bleed, and brings him back. BeginSkill hands the cast to CastAtTarget,
// GetActiveSkillTargets supplies the list, and CastSkill reads its front, so that list must not be
// empty by then. Normal attacks keep what the base class builds and gain an attack debuff from the
// passive.
struct SK_KainTB_Active : UltimateTB {
  float damageBleed = 0;
  int durationBleed = 0;
  FIELDS_OF(UltimateTB, damageBleed, durationBleed)
};
struct SK_KainTB_Passive_2 : BaseSkillData {
  float debuffAttack = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, debuffAttack, durationDebuff)
};
RECORDS(KainTB, SK_KainTB_Active, SK_KainTB_Passive_2)

namespace {
class HeroKainTB : public BaseHeroTB {
  KitSkillTB<SK_KainTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_KainTB_Passive_2> skillDataAttackDebuff{*this};

  Routine BeginSkill() override { return CastAtTarget(); }
  UnitsTB GetActiveSkillTargets() override { return Weakest(Enemies(), skillDataUltimate->targets); }

  Routine CastSkill() override {
    const auto bleed = Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BLEED, skillDataUltimate->durationBleed,
                           skillDataUltimate->damageBleed);
    // The bleed travels within the attack instead of being applied by a call of its own.
    Strike(*skillTargets.front(),
           Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .damageOverTime = {bleed}}));
    co_await Withdraw(CameraShakeType::Medium);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataAttackDebuff) return attack;
    // The duration doubles as the stack limit: a debuff of 3 turns may lie on the target at most 3
    // deep.
    const int turns = skillDataAttackDebuff->durationDebuff;
    // The record holds a positive number, so the minus sign is what turns it into a loss.
    attack.debuffs = {
        Change(Stat::ATTACK_PERCENT_TB, -skillDataAttackDebuff->debuffAttack, turns, {.maxStacks = turns})};
    return attack;
  }
};
COMPONENT(HeroKainTB)
}  // namespace
