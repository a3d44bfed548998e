// Rowan leaps among them, may stun them, and blocks the next attack. When he is nearly done his eyes turn golden:
// nothing controls him, and no defence stops him.
#include "heroes_turnbased/hero_kit_tb.h"

// The rates, durations and shares in these records are data read through the skill holders below;
// a default of 0 gives no stun, heal or block.
struct SK_WukongTB_Active : UltimateTB {
  float rateStun = 0;
  int durationShieldBlock = 0, durationStun = 0;
  FIELDS_OF(UltimateTB, durationShieldBlock, rateStun, durationStun)
};
struct SK_WukongTB_Passive_2 : BaseSkillData {
  float hpRestoreByAttack = 0;
  FIELDS_OF(BaseSkillData, hpRestoreByAttack)
};
struct SK_WukongTB_Passive_3 : BaseSkillData {
  float percentHpTrigger = 0, maxHpRestore = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, percentHpTrigger, maxHpRestore, duration)
};
struct SI_Wukong : SignatureItemData {
  float buffDamageReduction = 0;
  int reduceEnergy = 0, extraBlock = 0;
  FIELDS_OF(SignatureItemData, reduceEnergy, extraBlock, buffDamageReduction)
};
RECORDS(WukongTB, SK_WukongTB_Active, SK_WukongTB_Passive_2, SK_WukongTB_Passive_3, SI_Wukong)

namespace {
class HeroWukongTB : public BaseHeroTB {
  KitSkillTB<SK_WukongTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_WukongTB_Passive_2> skillDataRestoreHp{*this};
  KitSkillTB<SK_WukongTB_Passive_3> skillDataPureDamage{*this};
  SignatureTB<SI_Wukong> signatureItemData{*this};
  // A block stands while shieldDuration is above 0. remainingPureDamageTurns rests at 0 and is
  // counted down in OnEndRound.
  int shieldDuration = 0, remainingPureDamageTurns = 0;  // rounds
  // FellTo gets this flag together with the HP threshold. Nothing here clears it, so under Perk(3)
  // the golden eyes have no end once it is set.
  bool isTriggerPureDamage = false;
  Ref<BaseEffect> fxShieldBlock;

  Routine BeginSkill() override {
    Later(.15f, [this] { PlayRelease(); });  // when he lands
    return CastFromCentre();
  }
  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  // The strikes and the heal come first, and the block goes up only after CompleteSkill. He may
  // have died by then, so the block is switched by !IsDead().
  Routine CastSkill() override {
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      Strike(*target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                .critType = AttackCritType::None,
                                .ignoreDef = IsActivatePureDamageBuffs(),
                                .crowdControl = {Control(CrowdControlType::STUN, skillDataUltimate->durationStun,
                                                         skillDataUltimate->rateStun)}}));
      if (Perk(1)) target->LoseEnergy(signatureItemData->reduceEnergy);
    }
    PlayImpact(CameraShakeType::Medium);
    // Healed once for the cast, however many targets were struck.
    Mend();
    co_await CompleteSkill(1.5f);
    ActiveShieldBlock(!IsDead());
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    attack.ignoreDef = IsActivatePureDamageBuffs();
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    Mend();
  }

  // With 1000 attack and hpRestoreByAttack .2 he gets 200 HP. Without the skill this does nothing,
  // so callers need not ask.
  void Mend() {
    if (skillDataRestoreHp) GetHeal(stats.attackTB * skillDataRestoreHp->hpRestoreByAttack);
  }

  // ---- his block
  void ActiveShieldBlock(bool isOn) {
    // The duration is set, not added: 2 rounds plus an extraBlock of 1 under Perk(2) give 3, also
    // when an older block still stands.
    shieldDuration = isOn ? skillDataUltimate->durationShieldBlock + (Perk(2) ? signatureItemData->extraBlock : 0) : 0;
    SetLook(fxShieldBlock, isOn, "effects/duel/block", *this);
  }

  // What an attack brings lands on him before its damage, and also when he blocks that.
  float TakeAttack(const AttackDataTB& attack) override {
    if (IsDead()) return 0;
    TakeDebuffs(attack.debuffs);
    TakeDOTs(attack.damageOverTime);
    TakeCCs(attack.crowdControl);
    // Without an attacker there is no damage to work out, but the effects above have already
    // landed.
    if (!attack.attacker) return 0;
    // Damage over time goes past the block and does not use it up.
    if (shieldDuration <= 0 || IsDamageOverTime(attack.damageType)) return TakeDamage(ProcessAttackData(attack), true);
    ShowBlock();
    // One blocked attack ends the whole block, even with rounds left.
    ActiveShieldBlock(false);
    return 0;
  }

  void OnEndRound() override {
    // Without a block the count drops to -1, and switching off sets it back to 0, so it can't
    // drift further down.
    if (--shieldDuration <= 0) ActiveShieldBlock(false);
    if (remainingPureDamageTurns == 0) return;
    // The count must be 0 before the reload, because LoadPermanentModifiers asks
    // IsActivatePureDamageBuffs, which reads it.
    if (--remainingPureDamageTurns == 0) ReloadStats();
    DebugCustom::LogFormat("{0} remainingPureDamageTurns={1}", object.name, remainingPureDamageTurns);
  }

  // ---- his golden eyes
  bool IsActivatePureDamageBuffs() const { return isTriggerPureDamage && (Perk(3) || remainingPureDamageTurns > 0); }

  void OnHeroTakeDamage(const ProcessedAttackDataTB&) override {
    if (!skillDataPureDamage || !FellTo(skillDataPureDamage->percentHpTrigger, isTriggerPureDamage)) return;
    // Of 5000 max HP a maxHpRestore of .3 gives back 1500; under Perk(3) it is the full 5000.
    GetHeal(stats.maxHpTB * (Perk(3) ? 1 : skillDataPureDamage->maxHpRestore));
    // Set before the reload, or without Perk(3) the state would still count as inactive and its
    // modifiers would be left out.
    remainingPureDamageTurns = skillDataPureDamage->duration;
    ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (!IsActivatePureDamageBuffs()) return;
    AddModifier({Stat::IMMUNE_EFFECTS, 1});
    if (Perk(3)) AddModifier({Stat::DAMAGE_REDUCTION_TB, signatureItemData->buffDamageReduction});
  }
};
COMPONENT(HeroWukongTB)
}  // namespace
