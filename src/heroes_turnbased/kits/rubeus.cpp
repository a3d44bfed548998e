// Rubeus makes all enemies bleed and drives friends into a frenzy, which pays when a bleeding enemy strikes them.
#include "heroes_turnbased/hero_kit_tb.h"

// Builds a kit around two effects that depend on each other: bleeding on enemies and frenzy on
// allies. CastSkill() strikes the chosen targets first, then bleeds the whole enemy side and
// enrages a few random allies. Hits come back through OnHeroTakeDamage(), which heals him from his
// own ultimate and hands blows by bleeding attackers to SpendFrenzy(), where the frenzy is turned
// into a buff and a heal. Released bullets and his own death are further sources of bleeding, and
// all of them go through Bleed().
struct SK_RubeusTB_Active : UltimateTB {
  float maxDamageCapacity = 0, extraDamageByHpPercent = 0, hpRestoreByDamageDealt = 0, damageBleed = 0;
  float buffAttack = 0, percentHpLostRestore = 0;
  int durationBleed = 0, frenzyTargets = 0, durationFrenzy = 0, durationBuffAttack = 0;
  FIELDS_OF(UltimateTB, maxDamageCapacity, extraDamageByHpPercent, hpRestoreByDamageDealt, damageBleed, durationBleed,
            frenzyTargets, durationFrenzy, buffAttack, durationBuffAttack, percentHpLostRestore)
};
struct SK_RubeusTB_Passive_2 : BaseSkillData {
  float damageBleed = 0;
  int targets = 0, durationBleed = 0;
  FIELDS_OF(BaseSkillData, targets, damageBleed, durationBleed)
};
struct SK_RubeusTB_Passive_3 : BaseSkillData {
  float damageBleed = 0;
  int durationBleed = 0;
  FIELDS_OF(BaseSkillData, damageBleed, durationBleed)
};
struct SI_Rubeus : SignatureItemData {
  // At Perk(1) reduceDamageTaken becomes the frenzy's buff, while bleedDamageBonus is added at
  // Perk(2) and only to the bleeding that Die() causes.
  float reduceDamageTaken = 0, bleedDamageBonus = 0;
  int durationDamageTakenBonus = 0, durationFrenzyBonus = 0;

  // The unit goes into the adjustment as its first member. SpendFrenzy() passes Rubeus himself
  // here, not the ally who receives the buff.
  std::vector<StatsAdjustmentDataTB> GetUpgaredFrenzyBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::DAMAGE_REDUCTION_TB, reduceDamageTaken}, durationDamageTakenBonus}};
  }
  FIELDS_OF(SignatureItemData, reduceDamageTaken, durationDamageTakenBonus, bleedDamageBonus, durationFrenzyBonus)
};
RECORDS(RubeusTB, SK_RubeusTB_Active, SK_RubeusTB_Passive_2, SK_RubeusTB_Passive_3, SI_Rubeus)

namespace {
class HeroRubeusTB : public BaseHeroTB {
  KitSkillTB<SK_RubeusTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_RubeusTB_Passive_2> skillDataAttackBleed{*this};
  KitSkillTB<SK_RubeusTB_Passive_3> skillDataTriggerWhenDie{*this};
  SignatureTB<SI_Rubeus> signatureItemData{*this};

  // Perk(3) adds one target, so a record with 3 targets gives 4.
  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets + (Perk(3) ? 1 : 0)); }

  Routine CastSkill() override {
    co_await Drop(skillTargets, .5f, Fall::SLANTED);
    // Each target gets a blade of its own, because the damage depends on its max HP and on whether
    // it is a big boss.
    for (const Ref<BaseUnitTB>& target : skillTargets) Strike(*target, BladeFor(*target));
    PlayImpact();
    Bleed(Enemies(), AttackTypeTB::ACTIVE_SKILL, skillDataUltimate->durationBleed, skillDataUltimate->damageBleed);
    Enrage(RandomOf(Allies(), skillDataUltimate->frenzyTargets), skillDataUltimate->durationFrenzy);
    co_await Seconds(.5f);
  }

  AttackDataTB BladeFor(const BaseUnitTB& target) {
    AttackDataTB blade =
        Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .critType = AttackCritType::None});
    // The multiplier and the share of max HP together stay within maxDamageCapacity. With a
    // multiplier of 1.8, an extra of 0.3 and a capacity of 2, the share is cut to 0.2, and a
    // target with 1000 max HP adds 200 initial damage.
    const float share = std::min(skillDataUltimate->extraDamageByHpPercent,
                                 skillDataUltimate->maxDamageCapacity - blade.damageMultiply);
    // Big bosses take no damage from their max HP. Their multiplier is tripled instead, from 1.5
    // to 4.5 for example, and the share goes unused.
    if (target.isBigBoss)
      blade.damageMultiply *= 3;
    else
      blade.initialDamage = target.stats.maxHpTB * share;
    return blade;
  }

  void Bleed(const UnitsTB& enemies, AttackTypeTB source, int turns, float damageMultiply) {
    for (const Ref<BaseUnitTB>& enemy : enemies)
      enemy->TakeDOTs({Dot(source, DamageOverTimeType::BLEED, turns, damageMultiply)});
  }

  void Enrage(const UnitsTB& allies, int turns) {
    EffectOverTimeDataTB frenzy = Lasting(EffectOverTimeType::RUBEUS_FRENZY, turns, 1);
    frenzy.isUnique = true;
    for (const Ref<BaseUnitTB>& ally : allies) ally->TakeEffectOverTime({frenzy});
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    if (IsDead() || !hit.attacker) return;
    // The bleeding from CastSkill() and Die() also carries ACTIVE_SKILL, so without the test on
    // the damage type its ticks would heal him too.
    if (IsMine(hit) && hit.attackType == AttackTypeTB::ACTIVE_SKILL && hit.damageType != DamageTypeTB::BLEED)
      GetHeal(hit.damage * skillDataUltimate->hpRestoreByDamageDealt);
    const bool isBlow = hit.IsBySkillOrAttack() && !IsDamageOverTime(hit.damageType);
    // The victim's side needs no test: Enrage() is only called with allies, so SpendFrenzy() finds
    // no stacks of his on an enemy and returns.
    if (isBlow && hit.attacker->damageOverTimeController.Has(DamageOverTimeType::BLEED)) SpendFrenzy(*hit.victim);
  }

  // Pays out one frenzy. Perk(1) swaps the attack buff for the signature item's damage reduction,
  // so an ally gets one or the other, never both.
  void SpendFrenzy(BaseUnitTB& ally) {
    if (ally.effectOverTimeController.GetStacks(EffectOverTimeType::RUBEUS_FRENZY, *this) == 0) return;
    if (Perk(1))
      ally.TakeBuffs(signatureItemData->GetUpgaredFrenzyBuffs(*this));
    else
      ally.TakeBuffs(
          {Change(Stat::ATTACK_PERCENT_TB, skillDataUltimate->buffAttack, skillDataUltimate->durationBuffAttack)});
    // The heal is a share of the HP lost, not of the maximum. An ally at 40% of 1000 HP with a
    // restore of 0.5 gets 1000 * 0.6 * 0.5 = 300, and one at full health gets 0.
    ally.GetHeal(ally.stats.maxHpTB * (1 - ally.HpPercent()) * skillDataUltimate->percentHpLostRestore);
    // Removing the frenzy here is what limits it to one payment, since the next blow then finds no
    // stacks.
    ally.effectOverTimeController.RemoveAllEffects(EffectOverTimeType::RUBEUS_FRENZY);
  }

  void ReleaseBullet() override {
    BaseHeroTB::ReleaseBullet();
    // The enemies are drawn when the 0.2 seconds are over, not when the bullet is released,
    // because RandomEnemies() is called inside the delayed function.
    if (skillDataAttackBleed)
      Later(.2f, [this] {
        Bleed(RandomEnemies(skillDataAttackBleed->targets), AttackTypeTB::PASSIVE_SKILL,
              skillDataAttackBleed->durationBleed, skillDataAttackBleed->damageBleed);
      });
  }

  void Die() override {
    BaseHeroTB::Die();
    if (!skillDataTriggerWhenDie) return;
    Bleed(Enemies(), AttackTypeTB::ACTIVE_SKILL, skillDataTriggerWhenDie->durationBleed,
          skillDataTriggerWhenDie->damageBleed + (Perk(2) ? signatureItemData->bleedDamageBonus : 0));
    // The length comes from the ultimate's record even though the third passive sets it off. With
    // 2 turns and a bonus of 1, Perk(2) makes it 3.
    Enrage(Allies(), skillDataUltimate->durationFrenzy + (Perk(2) ? signatureItemData->durationFrenzyBonus : 0));
  }
};
COMPONENT(HeroRubeusTB)
}  // namespace
