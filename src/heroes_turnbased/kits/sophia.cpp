// Sophia's flasks mark random enemies, so that the next hit hurts them more. Her attacks splash the whole back line and
// heal.
#include "heroes_turnbased/hero_kit_tb.h"

// Marks enemies with a one-time effect and keeps their stats in step with it. CastSkill() strikes
// each target, sets the mark and reloads the target's stats; OnHeroTakeDamage() takes the mark off
// at the next damage and reloads them again. The same cast also gives energy to her own side. Her
// normal attacks follow a separate path, in which the first passive changes the targets, the
// damage and the debuff and adds a heal, and a last passive may stun the enemies once her health
// has fallen far enough.
struct SK_SophiaTB_Active : UltimateTB {
  int durationDebuff = 0, energyBuffToAlly = 0;
  FIELDS_OF(UltimateTB, durationDebuff, energyBuffToAlly)
};
struct SK_SophiaTB_Passive_1 : BaseSkillData {
  // The heal is reckoned from the max HP of the ally who receives it.
  float damageMultiply = 0, defReduce = 0, healByTargetMaxHp = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, damageMultiply, durationDebuff, defReduce, healByTargetMaxHp)
};
struct SK_SophiaTB_Passive_3 : BaseSkillData {
  float hpTrigger = 0, rateStun = 0;
  int durationStun = 0;
  FIELDS_OF(BaseSkillData, hpTrigger, rateStun, durationStun)
};
struct SI_Sophia : SignatureItemData {
  // In spite of its name, ultimateHealByMaxHp is read by ReleaseNormalAttack() at Perk(1), where
  // it replaces healByTargetMaxHp.
  float ultimateHealByMaxHp = 0, decreaseHealing = 0;
  int durationDebuff = 0, recoverEnergy = 0;

  std::vector<StatsAdjustmentDataTB> GetUltimateDebuffs(BaseUnitTB& unit) const {
    // The record holds the reduction as a positive number and the sign is turned here, so 0.3
    // becomes -0.3 healing received.
    return {{unit, {Stat::HEAL_RECEIVED_TB, -decreaseHealing}, durationDebuff}};
  }
  FIELDS_OF(SignatureItemData, ultimateHealByMaxHp, decreaseHealing, durationDebuff, recoverEnergy)
};
RECORDS(SophiaTB, SK_SophiaTB_Active, SK_SophiaTB_Passive_1, SK_SophiaTB_Passive_3, SI_Sophia)

namespace {
class HeroSophiaTB : public BaseHeroTB {
  KitSkillTB<SK_SophiaTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_SophiaTB_Passive_1> skillDataBasicAttack{*this};
  KitSkillTB<SK_SophiaTB_Passive_3> skillDataTriggerHp{*this};
  SignatureTB<SI_Sophia> signatureItemData{*this};
  bool isTriggerPassive = false;

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  Routine CastSkill() override {
    AttackDataTB flask = Ultimate({.damageMultiply = skillDataUltimate->damageMultiply});
    if (Perk(2)) flask.debuffs = signatureItemData->GetUltimateDebuffs(*this);
    EffectOverTimeDataTB mark =
        Lasting(EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE, skillDataUltimate->durationDebuff, 1);
    mark.isUnique = true;
    // The order matters: struck first, the target does not lose the new mark to the very flask
    // that brings it. The reload comes last so that the stats are worked out with the mark in
    // place.
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      Strike(*target, flask);
      target->TakeEffectOverTime({mark});
      target->ReloadStats();
    }
    // Perk(3) changes both the receiver and the amount: the ally is chosen by least energy instead
    // of at random, and recoverEnergy is given instead of energyBuffToAlly.
    for (const Ref<BaseUnitTB>& ally : Perk(3) ? LeastEnergy(Allies()) : RandomOf(Allies(), 1))
      ally->ReceiveEnergy(Perk(3) ? signatureItemData->recoverEnergy : skillDataUltimate->energyBuffToAlly);
    PlayImpact();
    co_await Seconds(.5f);
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    EffectOverTimeControllerTB& effects = hit.victim->effectOverTimeController;
    // Only a mark of her own counts, and only while she lives. Neither the attacker nor the kind
    // of damage is asked, so a tick of damage over time uses up the mark as well.
    if (IsDead() || effects.GetStacks(EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE, *this) == 0) return;
    effects.RemoveAllEffects(EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE);
    hit.victim->ReloadStats();
  }

  UnitsTB GetNormalAttackTargets() override {
    return skillDataBasicAttack ? BackElseAll() : BaseHeroTB::GetNormalAttackTargets();
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataBasicAttack) return attack;
    attack.damageMultiply = skillDataBasicAttack->damageMultiply;
    // This replaces whatever debuffs the base class put into the attack. A defReduce of 0.2 goes
    // in as -0.2.
    attack.debuffs = {
        Change(Stat::DEF_PERCENT_TB, -skillDataBasicAttack->defReduce, skillDataBasicAttack->durationDebuff)};
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (!skillDataBasicAttack) return;
    const float share = Perk(1) ? signatureItemData->ultimateHealByMaxHp : skillDataBasicAttack->healByTargetMaxHp;
    // The heal comes once for each release, however many enemies the attack splashes. An ally with
    // 2000 max HP and a share of 0.1 gets 200.
    for (const Ref<BaseUnitTB>& ally : Weakest(Allies(), 1)) ally->GetHeal(ally->stats.maxHpTB * share);
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    // isTriggerPassive belongs to FellTo(); nothing else in this class reads or writes it.
    if (skillDataTriggerHp && FellTo(skillDataTriggerHp->hpTrigger, isTriggerPassive))
      ControlEnemies(Control(CrowdControlType::STUN, skillDataTriggerHp->durationStun, skillDataTriggerHp->rateStun));
  }
};
COMPONENT(HeroSophiaTB)
}  // namespace
