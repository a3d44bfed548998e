// Harrow leaps at the sturdiest in front, and crushes him if he has fewer HP left than Harrow. His grudge grows with
// every round.
#include "heroes_turnbased/hero_kit_tb.h"

// Gives a hero one heavy blow that is weighed against both his own state and the target's.
// GetActiveSkillTargets picks a single enemy, and CastSkill works out the multiplier, the share of
// maximum HP and the stun chance before it sends them in one attack. The signature item's perks
// change those three numbers separately. Outside the ultimate, normal attacks wear down defence,
// and OnEndRound adds piercing and critical buffs.
struct SK_KratosActiveTB : UltimateTB {
  float extraDamageByTargetMaxHp = 0, rateStun = 0;
  int durationStun = 0;
  FIELDS_OF(UltimateTB, extraDamageByTargetMaxHp, rateStun, durationStun)
};
struct SK_KratosPassiveTB_1 : BaseSkillData {
  float debuffDef = 0;
  int duration = 0, maxStacks = 0;
  FIELDS_OF(BaseSkillData, debuffDef, duration, maxStacks)
};
struct SK_KratosPassiveTB_3 : BaseSkillData {
  float buffDefPierce = 0, buffCrit = 0, buffCritDamage = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, buffDefPierce, buffCrit, buffCritDamage, duration)
};
struct SI_Gratos : SignatureItemData {
  float extraDamageByTargetMaxHp = 0, increaseDamagePerHpLost = 0, maxIncreaseDamage = 0;
  FIELDS_OF(SignatureItemData, extraDamageByTargetMaxHp, increaseDamagePerHpLost, maxIncreaseDamage)
};
RECORDS(KratosTB, SK_KratosActiveTB, SK_KratosPassiveTB_1, SK_KratosPassiveTB_3, SI_Gratos)

namespace {
class HeroKratosTB : public BaseHeroTB {
  KitSkillTB<SK_KratosActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_KratosPassiveTB_1> skillDataBasicAttackBuff{*this};
  KitSkillTB<SK_KratosPassiveTB_3> skillDataEndTurnBuff{*this};
  SignatureTB<SI_Gratos> signatureItemData{*this};

  Routine BeginSkill() override { return CastAtTarget(); }
  UnitsTB GetActiveSkillTargets() override {
    // The minus sign puts the most HP first: 900 and 400 become -900 and -400, and -900 is the
    // lower key. It is the HP left that counts, not the maximum.
    return FirstBy(FrontElseAll(), 1, [](const BaseUnitTB& enemy) { return -enemy.hp; });
  }

  Routine CastSkill() override {
    BaseUnitTB& target = *skillTargets.front();
    float multiply = skillDataUltimate->damageMultiply;
    // Every hundredth of his HP that is gone adds to the multiplier, up to a cap. At 40% HP he has
    // lost 60 points; at 0.01 each that is 0.6, and a cap of 0.5 cuts it to 0.5.
    if (Perk(3))
      multiply += std::min((1 - HpPercent()) * 100 * signatureItemData->increaseDamagePerHpLost,
                           signatureItemData->maxIncreaseDamage);
    // The perk's share takes the place of the skill's own and isn't added to it.
    const float ofMaxHp =
        Perk(1) ? signatureItemData->extraDamageByTargetMaxHp : skillDataUltimate->extraDamageByTargetMaxHp;
    // The extra damage needs a target with strictly fewer HP than he has and no big boss; equal HP
    // gives 0. With a share of 0.2, a target at 300 of 1000 HP takes 200 on top when he has 500.
    // The second perk doubles the stun chance, so 0.3 becomes 0.6.
    target.TakeAttack(
        Ultimate({.initialDamage = !target.isBigBoss && target.hp < hp ? target.stats.maxHpTB * ofMaxHp : 0,
                  .damageMultiply = multiply,
                  .crowdControl = {Control(CrowdControlType::STUN, skillDataUltimate->durationStun,
                                           skillDataUltimate->rateStun * (Perk(2) ? 2 : 1))}}));
    co_await Withdraw(CameraShakeType::Medium);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataBasicAttackBuff)
      attack.debuffs = {Change(Stat::DEF_PERCENT_TB, -skillDataBasicAttackBuff->debuffDef,
                               skillDataBasicAttackBuff->duration, {.maxStacks = skillDataBasicAttackBuff->maxStacks})};
    return attack;
  }

  void OnEndRound() override {
    if (!skillDataEndTurnBuff) return;
    // A new set comes with every round, and the duration also limits the stacks: with 3 turns each
    // of the three stats holds at most 3 at once.
    const int turns = skillDataEndTurnBuff->duration;
    const Odds stacking{.maxStacks = turns};
    TakeBuffs({Change(Stat::DEF_BREAK_TB, skillDataEndTurnBuff->buffDefPierce, turns, stacking),
               Change(Stat::CRIT_RATE_TB, skillDataEndTurnBuff->buffCrit, turns, stacking),
               Change(Stat::CRIT_DAMAGE_TB, skillDataEndTurnBuff->buffCritDamage, turns, stacking)});
  }
};
COMPONENT(HeroKratosTB)
}  // namespace
