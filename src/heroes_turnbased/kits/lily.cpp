// Lily's hail falls on random enemies and heals her team, at once and over time. When she is hard pressed, winter
// silences them all.
#include "heroes_turnbased/hero_kit_tb.h"

// Combines an attack on random enemies with healing for the whole team, and silences the enemies
// in moments of need. CastSkill waits for the hail to land, strikes, and then goes through the
// allies one by one. Normal attacks heal and strengthen her, and with a perk she also pays HP for
// a delayed extra hit. The silence has two triggers, her own low HP and the death of an ally,
// which both end in TriggerPassiveSilence.
struct SK_LilyActiveTB : UltimateTB {
  float percentAttackForHeal = 0, percentAttackForHealOverTime = 0;
  int healDuration = 0;
  FIELDS_OF(UltimateTB, percentAttackForHeal, percentAttackForHealOverTime, healDuration)
};
struct SK_LilyPassiveTB_2 : BaseSkillData {
  float percentAttackHeal = 0, attackIncrease = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, percentAttackHeal, attackIncrease, durationBuff)
};
struct SK_LilyPassiveTB_3 : BaseSkillData {
  float percentHpTrigger = 0, rateSilence = 0, critDamageIncrease = 0;
  int durationSilent = 0, durationBuff = 0;
  FIELDS_OF(BaseSkillData, percentHpTrigger, rateSilence, durationSilent, critDamageIncrease, durationBuff)
};
struct SI_Lily : SignatureItemData {
  float trueDamageHpConsume = 0, buffDef = 0;
  int durationBuff = 0;

  // The unit passed in is the giver: the caller hands over Lily herself, and whoever takes the
  // list receives the buff.
  std::vector<StatsAdjustmentDataTB> GetUltimateBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::DEF_PERCENT_TB, buffDef}, durationBuff}};
  }
  FIELDS_OF(SignatureItemData, trueDamageHpConsume, buffDef, durationBuff)
};
RECORDS(LilyTB, SK_LilyActiveTB, SK_LilyPassiveTB_2, SK_LilyPassiveTB_3, SI_Lily)

namespace {
class HeroLilyTB : public BaseHeroTB {
  KitSkillTB<SK_LilyActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_LilyPassiveTB_2> skillDataBasicAttackHeal{*this};
  KitSkillTB<SK_LilyPassiveTB_3> skillDataTriggerSilent{*this};
  SignatureTB<SI_Lily> signatureItemData{*this};
  // Each trigger has its own flag, so using up one leaves the other ready.
  bool isTriggerSilentOnLowHp = false, isTriggerSilentOnAllyDie = false;

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  Routine CastSkill() override {
    co_await Drop(skillTargets, .5f, Fall::SLANTED);
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
    // Worked out once for both kinds of healing: 200 attack with a heal effect of 0.25 gives 250.
    const float power = stats.attackTB * (1 + stats.healEffectTB);
    for (const Ref<BaseUnitTB>& ally : Allies()) {
      // She gets no heal at once, but the healing over time and the perk's buff below reach her
      // too.
      if (ally.Get() != this) ally->GetHeal(power * skillDataUltimate->percentAttackForHeal);
      ally->TakeEffectOverTime({Lasting(EffectOverTimeType::HEAL_OVER_TIME, skillDataUltimate->healDuration,
                                        power * skillDataUltimate->percentAttackForHealOverTime)});
      if (Perk(2)) ally->TakeBuffs(signatureItemData->GetUltimateBuffs(*this));
    }
    PlayImpact(CameraShakeType::Light);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // The price is a share of her maximum HP, and she must have more than that left. With 1000
    // maximum HP and a share of 0.05 it is 50, so at exactly 50 HP she doesn't pay. The price is
    // captured by value, so it stays the same over the delay.
    if (const float cost = stats.maxHpTB * signatureItemData->trueDamageHpConsume; Perk(1) && hp > cost)
      Later(.5f, [this, cost] { StrikeWithOwnHp(cost); });
    if (!skillDataBasicAttackHeal) return;
    // Comes at once, before the delayed strike, so this heal can help her to afford the price.
    GetHeal(stats.attackTB * skillDataBasicAttackHeal->percentAttackHeal);
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataBasicAttackHeal->attackIncrease,
                      skillDataBasicAttackHeal->durationBuff)});
  }

  void StrikeWithOwnHp(float cost) {
    if (hp <= cost) return;  // she has been hit meanwhile
    // Taken straight from her HP, not dealt as damage; the check above keeps her over zero.
    hp -= cost;
    // The price isn't split: with two targets and a price of 50, a hit of 50 is built for each.
    for (const Ref<BaseUnitTB>& target : normalAttackTargets)
      target->TakeDamage(HpPercentHit(*target, AttackTypeTB::NORMAL_ATTACK, cost), true);
    ShowLoss(*this, cost, {1, 0, 0});
  }

  void TriggerPassiveSilence() {
    TakeBuffs({Change(Stat::CRIT_DAMAGE_TB, skillDataTriggerSilent->critDamageIncrease,
                      skillDataTriggerSilent->durationBuff)});
    ControlEnemies(
        Control(CrowdControlType::SILENT, skillDataTriggerSilent->durationSilent, skillDataTriggerSilent->rateSilence));
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    if (!skillDataTriggerSilent || !FellTo(skillDataTriggerSilent->percentHpTrigger, isTriggerSilentOnLowHp)) return;
    DebugCustom::Log("TriggerPassiveSilence - LowHP");
    TriggerPassiveSilence();
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    // When she is dead herself she does nothing, and the fall of an enemy doesn't count.
    if (IsDead() || !Perk(3) || !skillDataTriggerSilent || !IsAlly(*hit.victim)) return;
    // Sets the flag and tells whether it was set already. It stands after the other checks, so a
    // death that doesn't qualify can't use up the trigger.
    if (std::exchange(isTriggerSilentOnAllyDie, true)) return;
    DebugCustom::Log("TriggerPassiveSilence - AllyDie");
    TriggerPassiveSilence();
  }
};
COMPONENT(HeroLilyTB)
}  // namespace
