// Nikita slips up to the weakest enemy, and strikes harder when he is nearly done. Every fallen enemy makes her
// deadlier.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate goes to the single weakest enemy; that enemy's hp before the blow picks the
// multiplier, and the damage returned by Strike decides on a second hit. Normal attacks carry a
// bleed and a chance of silence. Each death outside her team gives her stacking buffs, whoever
// dealt the blow. She keeps no counters herself, since the stacks belong to the buffs.
struct SK_NikitaTB_Active : UltimateTB {
  float rateParalyze = 0, hpPercentExtraDamage = 0, extraDamage = 0;
  int durationParalyze = 0;
  FIELDS_OF(UltimateTB, rateParalyze, durationParalyze, hpPercentExtraDamage, extraDamage)
};
struct SK_NikitaTB_Passive_2 : BaseSkillData {
  float buffAttack = 0, buffCritDamage = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, buffAttack, buffCritDamage, duration)
};
struct SK_NikitaTB_Passive_3 : BaseSkillData {
  float damageBleed = 0, rateSilent = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, damageBleed, rateSilent, duration)
};
struct SI_Nikita : SignatureItemData {
  // hpTargetTrigger and trueDamageByMaxHp are shares of the target's max hp, while
  // shieldValueByMaxHp is a share of her own.
  float rateSilence = 0, shieldValueByMaxHp = 0, hpTargetTrigger = 0, trueDamageByMaxHp = 0;
  int durationSilence = 0, durationShield = 0;
  FIELDS_OF(SignatureItemData, rateSilence, durationSilence, shieldValueByMaxHp, durationShield, hpTargetTrigger,
            trueDamageByMaxHp)
};
RECORDS(NikitaTB, SK_NikitaTB_Active, SK_NikitaTB_Passive_2, SK_NikitaTB_Passive_3, SI_Nikita)

namespace {
class HeroNikitaTB : public BaseHeroTB {
  KitSkillTB<SK_NikitaTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_NikitaTB_Passive_2> skillDataBuffWhenEnemyDie{*this};
  KitSkillTB<SK_NikitaTB_Passive_3> skillDataBasicAttack{*this};
  SignatureTB<SI_Nikita> signatureItemData{*this};

  Routine BeginSkill() override { return CastAtTarget(); }
  UnitsTB GetActiveSkillTargets() override { return Weakest(Enemies(), 1); }

  Routine CastSkill() override {
    // front() relies on a target having been found, so the cast must not start with an empty list.
    const Ref<BaseUnitTB> target = skillTargets.front();
    // This is read before the strike, so the blow can't bring about its own bonus. The limit is
    // included: with hpPercentExtraDamage 0.3 a target at exactly 30% takes the extra.
    const float more =
        target->HpPercent() <= skillDataUltimate->hpPercentExtraDamage ? skillDataUltimate->extraDamage : 0;
    const float dealt = Strike(
        *target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply + more,
                           .crowdControl = {Control(CrowdControlType::PARALYZE, skillDataUltimate->durationParalyze,
                                                    skillDataUltimate->rateParalyze)}}));
    // The shield is for a blow that failed to kill. With 1000 max hp and shieldValueByMaxHp 0.2 it
    // holds 200.
    if (Perk(2) && !target->IsDead())
      TakeEffectOverTime({Lasting(EffectOverTimeType::NIKITA_SIGNATURE_ITEM_SHIELD, signatureItemData->durationShield,
                                  stats.maxHpTB * signatureItemData->shieldValueByMaxHp)});
    // The damage is measured against the target's max hp, not what it had left. At 2000 max hp and
    // a trigger of 0.3, a blow of 600 or more brings the second hit.
    if (Perk(3) && dealt >= target->stats.maxHpTB * signatureItemData->hpTargetTrigger) {
      const auto second = HpPercentHit(*target, AttackTypeTB::ACTIVE_SKILL,
                                       target->stats.maxHpTB * signatureItemData->trueDamageByMaxHp);
      // The hit is copied into the callback, which runs later and so doesn't lean on the locals of
      // this routine. Its damage is already fixed.
      Later(.2f, [second] { second.victim->TakeDamage(second, true); });
    }
    FxFor(1.5f, "effects/duel/shadows", target->GetCenterBodyPoint());
    co_await Withdraw(CameraShakeType::Medium);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataBasicAttack) return attack;
    // The bleed is given no chance of its own here, unlike the silence below.
    attack.damageOverTime = {Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BLEED, skillDataBasicAttack->duration,
                                 skillDataBasicAttack->damageBleed)};
    // With Perk(1) the item's duration and rate take the place of the skill's; the two are not
    // added and there is one silence roll at most.
    attack.crowdControl = {
        Perk(1) ? Control(CrowdControlType::SILENT, signatureItemData->durationSilence, signatureItemData->rateSilence)
                : Control(CrowdControlType::SILENT, skillDataBasicAttack->duration, skillDataBasicAttack->rateSilent)};
    return attack;
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (!skillDataBuffWhenEnemyDie || IsAlly(*hit.victim)) return;
    const int turns = skillDataBuffWhenEnemyDie->duration;
    // The duration also serves as the limit on stacks. With a duration of 3, up to 3 stacks of
    // each buff can be held, and attack and critical damage stack separately.
    const Odds stacking{.maxStacks = turns};
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataBuffWhenEnemyDie->buffAttack, turns, stacking),
               Change(Stat::CRIT_DAMAGE_TB, skillDataBuffWhenEnemyDie->buffCritDamage, turns, stacking)});
  }
};
COMPONENT(HeroNikitaTB)
}  // namespace
