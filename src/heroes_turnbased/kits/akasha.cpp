// Aurelle's swords rise under all enemies and may freeze them for long. Her attacks take the edge off theirs.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_AkashaActiveTB : UltimateTB {
  float rateFreeze = 0;
  int durationFreeze = 0;
  FIELDS_OF(UltimateTB, rateFreeze, durationFreeze)
};
struct SK_AkashaPassiveTB_1 : BaseSkillData {
  float debuffAttack = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, debuffAttack, durationDebuff)
};
// A single roll of rate decides both the critical debuff on the target and her own attack buff,
// and both last for duration.
struct SK_AkashaPassiveTB_3 : BaseSkillData {
  float rate = 0, debuffCritRate = 0, buffAttack = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, rate, debuffCritRate, buffAttack, duration)
};
struct SI_Akasha : SignatureItemData {
  float extraDamageToInt = 0, atkIncreasePerFrozenEnemy = 0, ultimateExtraDamageToFrozenEnemy = 0;

  // Grows in line with the count: .05 for each of 3 frozen enemies gives .15, and none frozen
  // gives a modifier of 0.
  StatsModifiers GetFrozenModifiers(int frozenEnemies) const {
    return {{Stat::ATTACK_PERCENT_TB, atkIncreasePerFrozenEnemy * float(frozenEnemies)}};
  }
  FIELDS_OF(SignatureItemData, extraDamageToInt, atkIncreasePerFrozenEnemy, ultimateExtraDamageToFrozenEnemy)
};
RECORDS(AkashaTB, SK_AkashaActiveTB, SK_AkashaPassiveTB_1, SK_AkashaPassiveTB_3, SI_Akasha)

namespace {
class HeroAkashaTB : public BaseHeroTB {
  KitSkillTB<SK_AkashaActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_AkashaPassiveTB_1> skillDataDebuffAttack{*this};
  KitSkillTB<SK_AkashaPassiveTB_3> skillDataDebuffCrit{*this};
  SignatureTB<SI_Akasha> signatureItemData{*this};

  Routine BeginSkill() override { return CastFromCentre(); }
  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  // A factor to multiply by, so 1 means no bonus: extraDamageToInt of .2 gives 1.2. The perk is
  // tested first because signatureItemData throws for a hero without the item.
  float BonusAgainst(const BaseUnitTB& target) const {
    return Perk(1) && target.attributeType == AttributeType::INTELLIGENCE ? 1 + signatureItemData->extraDamageToInt : 1;
  }

  Routine CastSkill() override {
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      float multiply = skillDataUltimate->damageMultiply * BonusAgainst(*target);
      // Asked before the strike, so the freeze that this very blow may bring doesn't raise its own
      // damage. The bonuses multiply: 2 * 1.2 * 1.5 = 3.6.
      if (Perk(3) && target->ccController.IsFreeze())
        multiply *= 1 + signatureItemData->ultimateExtraDamageToFrozenEnemy;
      Strike(*target, Ultimate({.damageMultiply = multiply,
                                .critType = AttackCritType::None,
                                .crowdControl = {Control(CrowdControlType::FREEZE, skillDataUltimate->durationFreeze,
                                                         skillDataUltimate->rateFreeze)}}));
    }
    PlayImpact();
    ShakeCamera(.15f, .5f);
    co_await CompleteSkill(1.5f);
  }

  // Not a plain getter: a call may roll a chance and buff her on the spot, so asking for the data
  // twice for one blow would roll twice.
  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    // Replaces the multiplier from the base class rather than scaling it.
    attack.damageMultiply = BonusAgainst(target);
    // The table holds a positive amount, and the minus sign makes it a loss. This assignment
    // replaces the list, so it has to come before the push_back below, which then keeps both
    // debuffs.
    if (skillDataDebuffAttack)
      attack.debuffs = {
          Change(Stat::ATTACK_PERCENT_TB, -skillDataDebuffAttack->debuffAttack, skillDataDebuffAttack->durationDebuff)};
    if (skillDataDebuffCrit && chance.Roll(skillDataDebuffCrit->rate)) {
      attack.debuffs.push_back(
          Change(Stat::CRIT_RATE_TB, -skillDataDebuffCrit->debuffCritRate, skillDataDebuffCrit->duration));
      // The debuff travels with the attack, but this buff is hers at once, before the blow is
      // dealt.
      TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataDebuffCrit->buffAttack, skillDataDebuffCrit->duration)});
    }
    return attack;
  }

  void OnAHeroEndTurn(const BaseUnitTB&) override { ReloadStats(); }  // others may be frozen now

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // Frozen enemies are counted while the stats load, so the bonus stays as it is until the next
    // ReloadStats, even if somebody thaws in between.
    if (Perk(2)) modifiers += signatureItemData->GetFrozenModifiers(FrozenEnemies());
  }
};
COMPONENT(HeroAkashaTB)
}  // namespace
