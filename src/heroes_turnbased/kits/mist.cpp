// Mist gathers a blade with every turn of another, and her ultimate spends them on all enemies. Her attacks come
// through gates.
#include "heroes_turnbased/hero_kit_tb.h"

// Blade stacks live as MIST_BLADE effects in the effect controller, not in a field, and Blades()
// reads the count back for both the ultimate and the defence modifier. The end of another unit's
// turn adds stacks through GainBlades; the ultimate turns them into damage and then removes them.
// Both paths call ReloadStats afterwards, because LoadPermanentModifiers depends on the count. The
// normal attack aims at all enemies once its skill record is there, and its multiplier and healing
// come from that same record.
struct SK_MistTB_0 : UltimateTB {
  float damagePerStack = 0;
  int durationPerStack = 0, maxStacks = 0;
  FIELDS_OF(UltimateTB, damagePerStack, durationPerStack, maxStacks)
};
struct SK_MistTB_1 : BaseSkillData {
  // maxRestoreByAttack is a share of her attack, not an amount of hp.
  float damageMultiply = 0, damageIncreasePerEnemyMiss = 0, hpRestoreByDamageDealt = 0, maxRestoreByAttack = 0;
  FIELDS_OF(BaseSkillData, damageMultiply, damageIncreasePerEnemyMiss, hpRestoreByDamageDealt, maxRestoreByAttack)
};
struct SK_MistTB_3 : BaseSkillData {
  float frontLineBuffResistanceCC = 0, backLineBuffAttack = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, frontLineBuffResistanceCC, backLineBuffAttack, duration)
};
struct SI_Mist : SignatureItemData {
  float baseIgnoreDef = 0, maxIgnoreDef = 0;
  // stackByUsingUltimate is read as the gain at the end of another unit's turn, and stackIgnoreDef
  // as the number of blades from which the defence modifier begins.
  int maxStacks = 0, beginStacks = 0, stackByUsingUltimate = 0, stackIgnoreDef = 0;
  FIELDS_OF(SignatureItemData, maxStacks, beginStacks, stackByUsingUltimate, stackIgnoreDef, baseIgnoreDef,
            maxIgnoreDef)
};
RECORDS(MistTB, SK_MistTB_0, SK_MistTB_1, SK_MistTB_3, SI_Mist)

namespace {
class HeroMistTB : public BaseHeroTB {
  KitSkillTB<SK_MistTB_0> skillDataUltimate{*this};
  KitSkillTB<SK_MistTB_1> skillDataBasicAttack{*this};
  KitSkillTB<SK_MistTB_3> skillDataPosition{*this};
  SignatureTB<SI_Mist> signatureItemData{*this};

  Routine BeginSkill() override { return CastFromCentre(); }

  Routine CastSkill() override {
    // The strike is built while the blades are still there, since its multiplier counts them: with
    // damageMultiply 2, damagePerStack 0.5 and 4 blades it is 4.
    const AttackDataTB slash = Ultimate(
        {.damageMultiply = skillDataUltimate->damageMultiply + skillDataUltimate->damagePerStack * float(Blades()),
         .critType = AttackCritType::None});
    DebugCustom::LogFormat("[Mist] stacks={0}, damage={1}", Blades(), slash.damageMultiply);
    StrikeAll(skillTargets, slash);
    effectOverTimeController.RemoveAllEffects(EffectOverTimeType::MIST_BLADE);
    ReloadStats();
    PlayImpact();
    ShakeCamera(.15f, .5f);
    co_await CompleteSkill(1.5f);
  }

  // ---- her blades
  int Blades() const { return effectOverTimeController.GetStacks(EffectOverTimeType::MIST_BLADE, *this); }

  void GainBlades(int count) {
    const auto blade = Lasting(EffectOverTimeType::MIST_BLADE, skillDataUltimate->durationPerStack, 1,
                               {.maxStacks = Perk(1) ? signatureItemData->maxStacks : skillDataUltimate->maxStacks});
    // One copy of the effect goes in for each blade. A count of 0 gives an empty list, but a
    // negative one would turn into a huge size in the cast.
    TakeEffectOverTime(std::vector(std::size_t(count), blade));
    ReloadStats();
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    // Turns of friend and foe count alike; only her own turn and her death stop the gain.
    if (!IsDead() && &actor != this) GainBlades(Perk(2) ? signatureItemData->stackByUsingUltimate : 1);
  }

  void OnInitModeDone() override {
    if (!skillDataPosition) return;
    TakeBuffs(
        {IsFrontline()
             ? Change(Stat::CC_RESISTANCE_TB, skillDataPosition->frontLineBuffResistanceCC, skillDataPosition->duration)
             : Change(Stat::ATTACK_PERCENT_TB, skillDataPosition->backLineBuffAttack, skillDataPosition->duration)});
    if (Perk(1)) GainBlades(signatureItemData->beginStacks);
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The bonus comes in two steps and doesn't grow in between. With stackIgnoreDef 5 and
    // maxStacks 10, 4 blades give nothing, 5 to 9 give baseIgnoreDef and 10 give maxIgnoreDef.
    if (!Perk(3) || Blades() < signatureItemData->stackIgnoreDef) return;
    AddModifier({Stat::DEF_PERCENT_TB, Blades() >= signatureItemData->maxStacks ? signatureItemData->maxIgnoreDef
                                                                                : signatureItemData->baseIgnoreDef});
  }

  // ---- her attack
  Vec2 GateOf(const BaseUnitTB& target) const { return target.Feet() + Vec2{-2 * Side(), 1}; }

  // The gates are held here across the whole base attack, so that they can be hidden once it has
  // run its course.
  Routine NormalAttack() override {
    std::vector<Ref<BaseEffect>> gates;
    for (const Ref<BaseUnitTB>& target : GetNormalAttackTargets()) gates.push_back(Fx("effects/gate", GateOf(*target)));
    co_await BaseHeroTB::NormalAttack();
    for (const Ref<BaseEffect>& gate : gates) gate->object.Hide();
  }

  UnitsTB GetNormalAttackTargets() override {
    return skillDataBasicAttack ? Enemies() : BaseHeroTB::GetNormalAttackTargets();
  }

  void ReleaseBullet() override {
    // Each shot starts at the gate beside its target, not at Mist; GateOf places both, which keeps
    // shot and gate together.
    for (const Ref<BaseUnitTB>& target : normalAttackTargets) FireAt(*target, GateOf(*target), .5f);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    // Fewer targets mean harder hits, counted from six. With 4 targets missing is 2, so
    // damageMultiply 1 and an increase of 0.2 give 1.4. normalAttackTargets must be filled before
    // this is asked.
    const float missing = float(6 - int(normalAttackTargets.size()));
    if (skillDataBasicAttack)
      attack.damageMultiply =
          skillDataBasicAttack->damageMultiply + skillDataBasicAttack->damageIncreasePerEnemyMiss * missing;
    return attack;
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // The healing is capped for each hit by itself. A hit of 1000 at 0.3 would give 300, but with
    // attack 500 and maxRestoreByAttack 0.5 she gets 250.
    if (skillDataBasicAttack && IsMine(hit) && hit.attackType == AttackTypeTB::NORMAL_ATTACK)
      GetHeal(std::min(hit.damage * skillDataBasicAttack->hpRestoreByDamageDealt,
                       stats.attackTB * skillDataBasicAttack->maxRestoreByAttack));
  }
};
COMPONENT(HeroMistTB)
}  // namespace
