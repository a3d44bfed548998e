// Motley's cards fly at the weakest, and the critical ones cost energy. Every death makes him luckier.
#include "heroes_turnbased/hero_kit_tb.h"

// Cards and normal attacks both get their multiplier raised by HighHpBonus while his health is
// high. The loss of energy is handled in OnHeroTakeDamage, because only the finished hit tells
// whether it was critical. Deaths are counted in stackBuffCrit, which LoadPermanentModifiers turns
// into crit rate whenever it runs.
struct SK_JokerActiveTB : UltimateTB {
  int energyRemove = 0;
  FIELDS_OF(UltimateTB, energyRemove)
};
struct SK_JokerPassiveTB_2 : BaseSkillData {
  float damageMultiply = 0, defenseDecrease = 0, rateStun = 0;
  int durationDebuff = 0, durationStun = 0;
  FIELDS_OF(BaseSkillData, damageMultiply, defenseDecrease, durationDebuff, rateStun, durationStun)
};
struct SK_JokerPassiveTB_3 : BaseSkillData {
  float critIncrease = 0;
  FIELDS_OF(BaseSkillData, critIncrease)
};
struct SI_Joker : SignatureItemData {
  float hpTrigger = 0, extraDamage = 0;
  FIELDS_OF(SignatureItemData, hpTrigger, extraDamage)
};
RECORDS(JokerTB, SK_JokerActiveTB, SK_JokerPassiveTB_2, SK_JokerPassiveTB_3, SI_Joker)

namespace {
class HeroJokerTB : public BaseHeroTB {
  KitSkillTB<SK_JokerActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_JokerPassiveTB_2> skillDataNormalAttack{*this};
  KitSkillTB<SK_JokerPassiveTB_3> skillDataIncreaseCritWhenHeroDie{*this};
  SignatureTB<SI_Joker> signatureItemData{*this};
  int stackBuffCrit = 0;

  // This is a factor, so 1 means no change. With an extraDamage of .25 it is 1.25, and health
  // exactly at the trigger is enough.
  float HighHpBonus() const {
    return Perk(1) && HpPercent() >= signatureItemData->hpTrigger ? 1 + signatureItemData->extraDamage : 1;
  }

  UnitsTB GetActiveSkillTargets() override { return Weakest(Enemies(), skillDataUltimate->targets); }

  Routine CastSkill() override {
    co_await Shoot(skillTargets, .3f);
    // The bonus is asked again for each target, so if his health drops below the trigger during
    // the volley, the remaining cards lose it.
    for (const Ref<BaseUnitTB>& target : skillTargets)
      Strike(*target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply * HighHpBonus()}));
    PlayImpact();
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    if (IsMine(hit) && hit.attackType == AttackTypeTB::ACTIVE_SKILL && hit.isCrit)
      hit.victim->LoseEnergy(skillDataUltimate->energyRemove);
  }

  // With one line empty, both picks may be the same enemy.
  UnitsTB GetNormalAttackTargets() override {
    if (!skillDataNormalAttack) return BaseHeroTB::GetNormalAttackTargets();
    // The first pick comes from the back line. Perk(2) adds a second from the front, and the loop
    // simply adds nothing if there is nobody to pick.
    UnitsTB targets = BackElseRandom(1);
    if (Perk(2))
      for (const Ref<BaseUnitTB>& second : RandomOf(FrontElseRandom(1), 1)) targets.push_back(second);
    return targets;
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataNormalAttack) return attack;
    // The passive's multiplier replaces the one from the base class: 1.2 with a bonus of 1.25
    // makes 1.5.
    attack.damageMultiply = skillDataNormalAttack->damageMultiply * HighHpBonus();
    attack.debuffs = {
        Change(Stat::DEF_PERCENT_TB, -skillDataNormalAttack->defenseDecrease, skillDataNormalAttack->durationDebuff)};
    attack.crowdControl = {
        Control(CrowdControlType::STUN, skillDataNormalAttack->durationStun, skillDataNormalAttack->rateStun)};
    return attack;
  }

  void OnHeroDie(const ProcessedAttackDataTB&) override {
    if (IsDead() || !skillDataIncreaseCritWhenHeroDie) return;
    // Deaths on either side count. The counter must go up before the reload, or the new stack
    // would be missing from his stats.
    ++stackBuffCrit;
    ReloadStats();
    // Allies get half of his own gain for each death: a critIncrease of .1 gives them .05, and 20
    // stacks would make 1.
    if (Perk(3))
      BuffAllies(
          {Change(Stat::CRIT_RATE_TB, .5f * skillDataIncreaseCritWhenHeroDie->critIncrease, 20, {.maxStacks = 20})});
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The total is worked out from the counter each time, so repeated reloads do not pile it up: 3
    // deaths at .1 give .3. A count above 0 also means that the passive is there, since OnHeroDie
    // does not count without it.
    if (stackBuffCrit > 0)
      AddModifier({Stat::CRIT_RATE_TB, skillDataIncreaseCritWhenHeroDie->critIncrease * float(stackBuffCrit)});
  }
};
COMPONENT(HeroJokerTB)
}  // namespace
