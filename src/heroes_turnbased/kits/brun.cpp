// Brun gathers spirits with every blow that he gives or takes. They heal him, steel him, and feed the storm of his
// ultimate.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_BrunActiveTB : UltimateTB {
  float extraDamagePerBurningStack = 0, damageBurn = 0;
  int durationBurn = 0;
  FIELDS_OF(UltimateTB, extraDamagePerBurningStack, damageBurn, durationBurn)
};
struct SK_BrunPassiveTB_2 : BaseSkillData {
  float buffAttack = 0, buffDamageReduction = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, buffAttack, buffDamageReduction, durationBuff)
};
struct SK_BrunPassiveTB_3 : BaseSkillData {
  float ccResistancePerStack = 0, attackPerStack = 0, maxHpHealPerStack = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, maxStacks, ccResistancePerStack, attackPerStack, maxHpHealPerStack)
};
struct SI_Brun : SignatureItemData {
  float reduceCritDamage = 0, rateIgnoreHealPerStack = 0, rateIgnoreDefBase = 0, rateIgnoreDefPerStack = 0;
  float rateHealBasicAttack = 0, rateHealCritAttack = 0, healByAttack = 0;
  int duration = 0;

  StatsModifiers GetPassiveModifiers() const { return {{Stat::REDUCE_CRIT_DAMAGE_TAKEN_TB, reduceCritDamage}}; }
  // The unit is the one who gives the debuff, not the one who suffers it. Stacks raise the chance
  // and leave the strength at 1: .1 per stack with 4 stacks gives a chance of .4. Without stacks
  // the list is empty.
  std::vector<StatsAdjustmentDataTB> GetDebuffs(BaseUnitTB& unit, int stacks) const {
    if (stacks <= 0) return {};
    return {{unit, {Stat::IGNORE_HEAL_TB, 1}, duration, rateIgnoreHealPerStack * float(stacks)}};
  }
  FIELDS_OF(SignatureItemData, reduceCritDamage, rateIgnoreHealPerStack, duration, rateIgnoreDefBase,
            rateIgnoreDefPerStack, rateHealBasicAttack, rateHealCritAttack, healByAttack)
};
RECORDS(BrunTB, SK_BrunActiveTB, SK_BrunPassiveTB_2, SK_BrunPassiveTB_3, SI_Brun)

namespace {
class HeroBrunTB : public BaseHeroTB {
protected:
  // Shared with the outfit below, which is why it is protected. Stacks add to the multiplier, 2 +
  // .3 * 4 = 3.2, but not to the burn. They are read and not spent, so the next storm finds them
  // still there.
  AttackDataTB Storm() {
    return Ultimate({.damageMultiply = skillDataUltimate->damageMultiply +
                                       skillDataUltimate->extraDamagePerBurningStack * float(burningStacks),
                     .damageOverTime = {Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BURN,
                                            skillDataUltimate->durationBurn, skillDataUltimate->damageBurn)}});
  }

private:
  KitSkillTB<SK_BrunActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_BrunPassiveTB_2> skillDataBuff{*this};
  KitSkillTB<SK_BrunPassiveTB_3> skillDataBurningSun{*this};
  SignatureTB<SI_Brun> signatureItemData{*this};
  // From 0 to maxStacks. Only AddBurningStacks changes it, and that is called only with
  // skillDataBurningSun unlocked, so a count above 0 means that the skill can be read.
  int burningStacks = 0;

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  Routine CastSkill() override {
    FxFor(.85f, "effects/ghost_storm", mode->map->Centre());
    ShakeCamera(CameraShakeType::Medium);
    co_await Seconds(.35f);
    PlayImpact();
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      // Built anew for each target, so that a damage type won by the roll for one doesn't carry
      // over to the next.
      AttackDataTB storm = Storm();
      if (Perk(2)) {
        storm.debuffs = signatureItemData->GetDebuffs(*this, burningStacks);
        // The base chance holds even without stacks: .1 + .05 * 4 = .3 with four of them, and .1
        // with none.
        if (chance.Roll(signatureItemData->rateIgnoreDefBase +
                        signatureItemData->rateIgnoreDefPerStack * float(burningStacks)))
          storm.damageType = DamageTypeTB::HP_PERCENT;
      }
      target->TakeAttack(storm);
    }
    co_await Seconds(.65f);
  }

  // The new stack is counted before the heal: going from 2 to 3 with 1000 health and .01 per stack
  // heals 30, plus moreHeal. At the limit the count stands still but the heal goes on. ReloadStats
  // comes last, so the heal is reckoned with the stats from before the new stack.
  void AddBurningStacks(float moreHeal = 0) {
    burningStacks = std::min(burningStacks + 1, skillDataBurningSun->maxStacks);
    GetHeal(moreHeal + stats.maxHpTB * skillDataBurningSun->maxHpHealPerStack * float(burningStacks));
    ReloadStats();
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (skillDataBurningSun) AddBurningStacks();
  }

  void OnSurvivedHit(const ProcessedAttackDataTB& hit) override {
    if (!skillDataBurningSun) return;
    // Damage over time still brings a stack, but not the extra heal. The roll stands last, so it
    // is made only for hits that can earn it, with a chance of its own for critical ones.
    const bool isHealed =
        Perk(3) && !IsDamageOverTime(hit.damageType) &&
        chance.Roll(hit.isCrit ? signatureItemData->rateHealCritAttack : signatureItemData->rateHealBasicAttack);
    AddBurningStacks(isHealed ? stats.attackTB * signatureItemData->healByAttack : 0);
  }

  void OnEndRound() override {
    if (skillDataBuff)
      TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataBuff->buffAttack, skillDataBuff->durationBuff),
                 Change(Stat::DAMAGE_REDUCTION_TB, skillDataBuff->buffDamageReduction, skillDataBuff->durationBuff)});
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The test also guards the skill: reading skillDataBurningSun while it is locked would throw,
    // and stacks exist only when it isn't.
    if (burningStacks > 0) {
      AddModifier({Stat::CC_RESISTANCE_TB, skillDataBurningSun->ccResistancePerStack * float(burningStacks)});
      AddModifier({Stat::ATTACK_PERCENT_TB, skillDataBurningSun->attackPerStack * float(burningStacks)});
    }
    if (Perk(1)) modifiers += signatureItemData->GetPassiveModifiers();
  }
};
COMPONENT(HeroBrunTB)

// In his outfit the storm strikes at once, and is never critical.
class HeroBrunTB_TigerKing : public HeroBrunTB {
  Routine CastSkill() override {
    PlayImpact();
    // One storm serves all targets, as nothing in it depends on who is hit. The stacks and the
    // choice of targets are private to HeroBrunTB, but still work here through Storm() and the
    // virtual call.
    AttackDataTB storm = Storm();
    storm.critType = AttackCritType::None;
    StrikeAll(skillTargets, storm);
    co_await Seconds(.4f);
  }
};
COMPONENT(HeroBrunTB_TigerKing)
}  // namespace
