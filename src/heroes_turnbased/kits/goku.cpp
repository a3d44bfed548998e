// Soren's beam sweeps over all enemies, the stronger the more of his friends have fallen.
#include "heroes_turnbased/hero_kit_tb.h"

// BeginSkill sets the stage and CastSkill builds one beam, changes it for the perks he has and
// only then sends it at every target. Normal attacks weaken whom they hit through
// GetNormalAttackData and, with Perk(1), strengthen him afterwards. OnHeroDie turns the death of
// an ally into health and energy. isUsedUltimate is the one thing he remembers between casts.
struct SK_GokuActiveTB : UltimateTB {
  float debuffDef = 0, damagePerFallenAlly = 0;
  int duration = 0;
  FIELDS_OF(UltimateTB, debuffDef, duration, damagePerFallenAlly)
};
struct SK_GokuPassiveTB_1 : BaseSkillData {
  float debuffAttack = 0, debuffSpeed = 0;
  int duration = 0, maxStacks = 0;
  FIELDS_OF(BaseSkillData, debuffAttack, debuffSpeed, duration, maxStacks)
};
struct SK_GokuPassiveTB_3 : BaseSkillData {
  float maxHpRestore = 0;
  int energyRestore = 0;
  FIELDS_OF(BaseSkillData, maxHpRestore, energyRestore)
};
struct SI_Gokun : SignatureItemData {
  float buffAttack = 0, buffCrit = 0, extraUltimateDamageFirstTimeUse = 0, stealSpeed = 0;
  int durationBasicAttackBuff = 0, durationSteal = 0;
  FIELDS_OF(SignatureItemData, buffAttack, buffCrit, durationBasicAttackBuff, extraUltimateDamageFirstTimeUse,
            stealSpeed, durationSteal)
};
RECORDS(GokuTB, SK_GokuActiveTB, SK_GokuPassiveTB_1, SK_GokuPassiveTB_3, SI_Gokun)

namespace {
class HeroGokuTB : public BaseHeroTB {
  KitSkillTB<SK_GokuActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_GokuPassiveTB_1> skillDataAttackReduceDef{*this};
  KitSkillTB<SK_GokuPassiveTB_3> skillDataAttackBuff{*this};
  SignatureTB<SI_Gokun> signatureItemData{*this};
  bool isUsedUltimate = false;

  // This is no coroutine itself: the focus and the delayed effect are set up at once, and the
  // caller gets the routine of CastFromCentre to wait for.
  Routine BeginSkill() override {
    mode->SetFocusCharacter(*this);
    Later(.45f, [this] { figure->SpawnImpact("effects/duel/gathering"); });
    return CastFromCentre();
  }

  Routine CastSkill() override {
    constexpr float kBeamSeconds = 1.5f;
    // The whole team less those still standing gives the fallen. With 5 in the team and 3 standing
    // it is 2, so a damageMultiply of 2 and .25 per fallen ally make 2.5.
    const float fallen = float(Team().size() - Allies().size());
    AttackDataTB beam = Ultimate(
        {.damageMultiply = skillDataUltimate->damageMultiply + skillDataUltimate->damagePerFallenAlly * fallen,
         .critType = AttackCritType::None,
         .debuffs = {Change(Stat::DEF_PERCENT_TB, -skillDataUltimate->debuffDef, skillDataUltimate->duration)}});
    // The exchange stands left of the &&, so the first cast uses up the flag whether or not he has
    // the perk. The bonus multiplies the whole sum, fallen allies included: 2.5 with a bonus of .4
    // becomes 3.5.
    if (!std::exchange(isUsedUltimate, true) && Perk(2))
      beam.damageMultiply *= 1 + signatureItemData->extraUltimateDamageFirstTimeUse;
    // The speed debuff must be in the beam before AttackAll gets it; it joins the defence debuff
    // rather than replacing it.
    if (Perk(3))
      beam.debuffs.push_back(Change(Stat::SPEED_TB, -signatureItemData->stealSpeed, signatureItemData->durationSteal));
    AttackAll(skillTargets, beam);
    // His gain is counted from the length of the target list, not from what the debuffs really
    // took: 10 speed stolen from 4 targets gives him 40 in one buff.
    if (Perk(3))
      TakeBuffs({Change(Stat::SPEED_TB, signatureItemData->stealSpeed * float(skillTargets.size()),
                        signatureItemData->durationSteal)});

    // The damage is already done here; the rays, the shake and the wait of 1.5 s only show it.
    for (const Ref<BaseUnitTB>& target : skillTargets)
      Ray("effects/duel/beam", GetCenterBodyPoint() + Vec2{.6f * Side(), 0}, target->GetCenterBodyPoint());
    PlayImpact();
    ShakeCamera(.25f, kBeamSeconds);
    co_await Seconds(kBeamSeconds);
    co_await CompleteSkill(.5f);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skillDataAttackReduceDef) return attack;
    // Both debuffs get the same limit, but each carries it for itself.
    const Odds stacking{.maxStacks = skillDataAttackReduceDef->maxStacks};
    attack.debuffs = {
        Change(Stat::ATTACK_PERCENT_TB, -skillDataAttackReduceDef->debuffAttack, skillDataAttackReduceDef->duration,
               stacking),
        Change(Stat::SPEED_TB, -skillDataAttackReduceDef->debuffSpeed, skillDataAttackReduceDef->duration, stacking)};
    return attack;
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // Everything below reads the signature item, so the perk has to be checked first.
    if (!Perk(1)) return;
    const int turns = signatureItemData->durationBasicAttackBuff;
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, signatureItemData->buffAttack, turns, {.maxStacks = 2}),
               Change(Stat::CRIT_RATE_TB, signatureItemData->buffCrit, turns, {.maxStacks = 2})});
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    // A dead hero must not be healed or given energy, and the death of an enemy gives him nothing.
    if (IsDead() || !skillDataAttackBuff || !IsAlly(*hit.victim)) return;
    // The heal is a share of his own maximum, whoever has fallen: 1000 health and .1 give 100.
    GetHeal(stats.maxHpTB * skillDataAttackBuff->maxHpRestore);
    ReceiveEnergy(skillDataAttackBuff->energyRestore);
  }
};
COMPONENT(HeroGokuTB)
}  // namespace
