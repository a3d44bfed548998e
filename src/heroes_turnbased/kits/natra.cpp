// Natra's ring of fire burns random enemies and warms her team. When she is hard pressed, her temper may stun them all.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate burns random enemies, then heals the weakest allies, then passes on energy, all
// picked at the moment of each step. A normal attack also spreads a stacking defence debuff over
// all enemies shortly after its release. A survived hit at low hp can stun the enemy team, and
// with Perk(2) the same trigger buffs her own. Her only state of her own is isTriggerPassive; the
// rest lives in the effects she hands out.
struct SK_NatraTB_Active : UltimateTB {
  float percentAttackHeal = 0;
  int numberAllyGetHeal = 0, restoreEnergy = 0;
  FIELDS_OF(UltimateTB, numberAllyGetHeal, percentAttackHeal, restoreEnergy)
};
struct SK_NatraTB_Passive_2 : BaseSkillData {
  float debuffDef = 0;
  int duration = 0, maxStacks = 0;
  FIELDS_OF(BaseSkillData, debuffDef, duration, maxStacks)
};
struct SK_NatraTB_Passive_3 : BaseSkillData {
  float percentHpTrigger = 0, rateStun = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, percentHpTrigger, rateStun, duration)
};
struct SI_Nachan : SignatureItemData {
  float reduceCritDamageTaken = 0, buffSpeedTeam = 0;
  int buffTeamDuration = 0, energySteal = 0;

  StatsModifiers GetPassiveModifiers() const { return {{Stat::REDUCE_CRIT_DAMAGE_TAKEN_TB, reduceCritDamageTaken}}; }
  std::vector<StatsAdjustmentDataTB> GetTeamBuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::SPEED_PERCENT_TB, buffSpeedTeam}, buffTeamDuration}};
  }
  FIELDS_OF(SignatureItemData, reduceCritDamageTaken, buffSpeedTeam, buffTeamDuration, energySteal)
};
RECORDS(NatraTB, SK_NatraTB_Active, SK_NatraTB_Passive_2, SK_NatraTB_Passive_3, SI_Nachan)

namespace {
class HeroNatraTB : public BaseHeroTB {
  KitSkillTB<SK_NatraTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_NatraTB_Passive_2> skillDataNormalAttack{*this};
  KitSkillTB<SK_NatraTB_Passive_3> skillDataTriggerLowHp{*this};
  SignatureTB<SI_Nachan> signatureItem{*this};
  bool isTriggerPassive = false;

  Routine BeginSkill() override { return CastFromCentre(); }
  // CastSkill draws its own targets, so none have to be chosen beforehand.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    FxFor(1.8f, "effects/duel/ring_of_fire", EnemyCentre() + Vec2{0, 5});
    // The ring burns for a while before the damage lands, and stays visible after it.
    co_await Seconds(.8f);
    StrikeAll(RandomEnemies(skillDataUltimate->targets),
              Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .critType = AttackCritType::None}));
    // The amount comes from her attack and not from the damage just dealt: attack 500 and
    // percentAttackHeal 0.8 give 400 to each ally healed.
    HealAll(Weakest(Allies(), skillDataUltimate->numberAllyGetHeal),
            stats.attackTB * skillDataUltimate->percentAttackHeal);
    // Natra is taken out of the choice, so her ultimate doesn't refill her own energy here.
    for (const Ref<BaseUnitTB>& ally : LeastEnergy(Without(Allies(), *this)))
      ally->ReceiveEnergy(skillDataUltimate->restoreEnergy);
    if (Perk(3))
      for (const Ref<BaseUnitTB>& enemy : RandomEnemies(1)) enemy->LoseEnergy(signatureItem->energySteal);
    PlayImpact(CameraShakeType::Light);
    co_await CompleteSkill(1);
  }

  void ReleaseBullet() override {
    BaseHeroTB::ReleaseBullet();
    // The enemies are looked up when the delay is over, so the sparks fall on those present then
    // and not on a list from the moment of release.
    if (skillDataNormalAttack) Later(.2f, [this] { SpreadSparks(); });
  }

  void SpreadSparks() {
    // debuffDef is a positive number in the data and is negated here. At 0.1 with maxStacks 3 the
    // repeated attacks take away at most 0.3.
    for (const Ref<BaseUnitTB>& enemy : Enemies())
      enemy->TakeDebuffs({Change(Stat::DEF_PERCENT_TB, -skillDataNormalAttack->debuffDef,
                                 skillDataNormalAttack->duration, {.maxStacks = skillDataNormalAttack->maxStacks})});
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    // FellTo gets both the threshold and the flag; this is the only use of isTriggerPassive in the
    // class.
    if (!skillDataTriggerLowHp || !FellTo(skillDataTriggerLowHp->percentHpTrigger, isTriggerPassive)) return;
    ControlEnemies(Control(CrowdControlType::STUN, skillDataTriggerLowHp->duration, skillDataTriggerLowHp->rateStun));
    // This stands behind the same early return as the stun, so the team buff comes only with that
    // trigger. It doesn't depend on whether a stun takes hold.
    if (Perk(2)) BuffAllies(signatureItem->GetTeamBuffs(*this));
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (Perk(1)) modifiers += signatureItem->GetPassiveModifiers();
  }
};
COMPONENT(HeroNatraTB)
}  // namespace
