// Vesper gathers shadows when he attacks and when he blocks. His ultimate spends them all on the weakest enemy.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_DeadpoolActiveTB : UltimateTB {
  float damageBleed = 0, damageIncreasePerNinjaSoul = 0, damageBleedIncreasePerNinjaSoul = 0;
  int durationBleed = 0;
  FIELDS_OF(UltimateTB, damageBleed, durationBleed, damageIncreasePerNinjaSoul, damageBleedIncreasePerNinjaSoul)
};
struct SK_DeadpoolPassiveTB_2 : BaseSkillData {
  int durationNinjaSoul = 0;
  FIELDS_OF(BaseSkillData, durationNinjaSoul)
};
struct SK_DeadpoolPassiveTB_3 : BaseSkillData {
  float maxHpRestore = 0;
  int durationNinjaSoul = 0;
  FIELDS_OF(BaseSkillData, durationNinjaSoul, maxHpRestore)
};
struct SI_Deadpool : SignatureItemData {
  float buffBlock = 0, ultimateExtraDamageBleed = 0, extraDamagePerNinjaSoul = 0, extraDamageBleedPerNinjaSoul = 0;
  int buffDuration = 0;

  // The unit is both giver and taker: the kit passes the hero himself and puts the result on him
  // with TakeBuffs.
  std::vector<StatsAdjustmentDataTB> GetUltimateBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::BLOCK_TB, buffBlock}, buffDuration}};
  }
  FIELDS_OF(SignatureItemData, buffBlock, buffDuration, ultimateExtraDamageBleed, extraDamagePerNinjaSoul,
            extraDamageBleedPerNinjaSoul)
};
RECORDS(DeadpoolTB, SK_DeadpoolActiveTB, SK_DeadpoolPassiveTB_2, SK_DeadpoolPassiveTB_3, SI_Deadpool)

namespace {
class HeroDeadpoolTB : public BaseHeroTB {
  // Handed to the effect as its maxStacks in GainSoul; the kit doesn't count souls itself.
  static constexpr int MAX_STACK_NINJA_SOUL = 5;

  KitSkillTB<SK_DeadpoolActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_DeadpoolPassiveTB_2> skillDataBlock{*this};
  KitSkillTB<SK_DeadpoolPassiveTB_3> skillDataNormalAttack{*this};
  SignatureTB<SI_Deadpool> signatureItemData{*this};

  UnitsTB GetActiveSkillTargets() override { return Weakest(Enemies(), skillDataUltimate->targets); }

  Routine CastSkill() override {
    const Vec2 beforeHim{-.4f * Side(), -.15f};
    Fx("effects/puff", GetCenterBodyPoint());
    // He moves to the last target of the list, so the list mustn't be empty.
    object.SetWorld(skillTargets.back()->Feet() + beforeHim);
    co_await Seconds(.1f);
    // The first target gets all the souls. If the table allows more targets, those after it are
    // struck with none, because SpendSoulsOn clears them.
    for (const Ref<BaseUnitTB>& target : skillTargets) SpendSoulsOn(*target);
    co_await Seconds(.9f);
    if (Perk(1)) TakeBuffs(signatureItemData->GetUltimateBuffs(*this));
    co_await CompleteSkill(0);
  }

  // Souls raise both the blow and the bleed. With a multiplier of 2, .2 per soul and 5 souls the
  // blow is 3; the third perk at .1 per soul makes it 3.5. The second perk adds a fixed amount to
  // the bleed, souls or not.
  void SpendSoulsOn(BaseUnitTB& target) {
    // Read before anything else, as the effect is removed at the end of this method.
    const float souls = float(effectOverTimeController.GetStacks(EffectOverTimeType::DEADPOOL_NINJA_SOUL, *this));
    float multiply = skillDataUltimate->damageMultiply + skillDataUltimate->damageIncreasePerNinjaSoul * souls;
    float bleed = skillDataUltimate->damageBleed + skillDataUltimate->damageBleedIncreasePerNinjaSoul * souls;
    if (Perk(2)) bleed += signatureItemData->ultimateExtraDamageBleed;
    if (Perk(3)) {
      multiply += signatureItemData->extraDamagePerNinjaSoul * souls;
      bleed += signatureItemData->extraDamageBleedPerNinjaSoul * souls;
    }
    Strike(target, Ultimate({.damageMultiply = multiply,
                             .damageOverTime = {Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BLEED,
                                                    skillDataUltimate->durationBleed, bleed)}}));
    effectOverTimeController.RemoveAllEffects(EffectOverTimeType::DEADPOOL_NINJA_SOUL);
    PlayImpact();
  }

  // Souls are an effect over time and not a plain member, so they come with a duration in turns.
  // Blocks and normal attacks each pass the duration from their own skill.
  void GainSoul(int turns) {
    TakeEffectOverTime(
        {Lasting(EffectOverTimeType::DEADPOOL_NINJA_SOUL, turns, 1, {.maxStacks = MAX_STACK_NINJA_SOUL})});
  }

  void OnSurvivedHit(const ProcessedAttackDataTB& hit) override {
    // A block counts only if he lives through the hit, and a hit that wasn't blocked brings
    // nothing.
    if (skillDataBlock && hit.isBlocked) GainSoul(skillDataBlock->durationNinjaSoul);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // The soul comes after the base class has released the attack.
    if (skillDataNormalAttack) GainSoul(skillDataNormalAttack->durationNinjaSoul);
  }

  // Heals only for a death by a hit of his own: 1000 health with maxHpRestore at .2 gives 200. The
  // skill that grants souls for normal attacks unlocks this too.
  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (skillDataNormalAttack && IsMine(hit)) GetHeal(stats.maxHpTB * skillDataNormalAttack->maxHpRestore);
  }
};
COMPONENT(HeroDeadpoolTB)
}  // namespace
