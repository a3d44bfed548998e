// Raizin's lightning strikes all enemies, the harder the higher his defence is. Blows that he gives and takes charge
// him: each charge raises his defence, and when he is full the lightning comes by itself.
#include "engine/draw/view.h"
#include "heroes_turnbased/hero_kit_tb.h"

// conductorStacks ties the kit together: attacks and survived hits fill it, and
// LoadPermanentModifiers turns it into defence. ActiveUltimate makes damage out of that defence,
// both for the cast ultimate and for the discharge. The discharge comes at the end of a unit's
// turn when the charges are full, and empties them; a cast leaves them as they are. With Perk(2) a
// hard crowd control empties them too.
struct SK_RaizinActiveTB : UltimateTB {
  float damageMultiplyAttack = 0, damageMultiplyDef = 0, rateParalyze = 0;
  int durationParalyze = 0;
  FIELDS_OF(UltimateTB, damageMultiplyAttack, damageMultiplyDef, rateParalyze, durationParalyze)
};
struct SK_RaizinPassiveTB_2 : BaseSkillData {
  float defIncreasePerConductor = 0;
  int maxConductorStacks = 0;
  FIELDS_OF(BaseSkillData, maxConductorStacks, defIncreasePerConductor)
};
// It adds no numbers to the base record; its presence alone turns on the discharge in
// OnAHeroEndTurn.
struct SK_RaizinPassiveTB_3 : BaseSkillData {};
struct SI_Raizin : SignatureItemData {
  float defIncreasePerConductor = 0, defIncreaseOnBeginBattle = 0;
  int durationImmuneOnUsingUltimate = 0, gainConductorPerHit = 0, gainConductorPerAttack = 0, maxStackConductor = 0;
  int durationImmuneOnBeginBattle = 0;

  std::vector<StatsAdjustmentDataTB> GetBuffOnUsingUltimate(BaseUnitTB& unit) const {
    return {{unit, {Stat::CC_RESISTANCE_TB, 1}, durationImmuneOnUsingUltimate}};
  }
  std::vector<StatsAdjustmentDataTB> GetBuffOnBeginBattle(BaseUnitTB& unit) const {
    return {{unit, {Stat::CC_RESISTANCE_TB, 1}, durationImmuneOnBeginBattle},
            {unit, {Stat::DEF_PERCENT_TB, defIncreaseOnBeginBattle}, durationImmuneOnBeginBattle}};
  }
  FIELDS_OF(SignatureItemData, durationImmuneOnUsingUltimate, gainConductorPerHit, gainConductorPerAttack,
            maxStackConductor, defIncreasePerConductor, durationImmuneOnBeginBattle, defIncreaseOnBeginBattle)
};
RECORDS(RaizinTB, SK_RaizinActiveTB, SK_RaizinPassiveTB_2, SK_RaizinPassiveTB_3, SI_Raizin)

namespace {
class HeroRaizinTB : public BaseHeroTB {
  KitSkillTB<SK_RaizinActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_RaizinPassiveTB_2> skillDataConductor{*this};
  KitSkillTB<SK_RaizinPassiveTB_3> skillDataRestoreHp{*this};
  SignatureTB<SI_Raizin> signatureItemData{*this};
  int conductorStacks = 0;

  Routine CastSkill() override {
    for (const Ref<BaseUnitTB>& target : skillTargets) ActiveUltimate(*target);
    ShakeCamera(CameraShakeType::Medium);
    co_await Seconds(.3f);
    // The resistance comes after the strikes and the short wait, so it doesn't cover the cast up
    // to this point.
    if (Perk(1)) TakeBuffs(signatureItemData->GetBuffOnUsingUltimate(*this));
    PlayImpact();
  }

  void ActiveUltimate(BaseUnitTB& target) {
    Ray("effects/thunder", {target.Feet().x, View::Top()}, target.Feet());
    // The chance is tripled against a target with strictly lower defence, and held at 1. A rate of
    // 0.25 becomes 0.75, while 0.4 would be 1.2 and becomes 1.
    const float rate =
        std::min(skillDataUltimate->rateParalyze * (target.stats.defenseTB < stats.defenseTB ? 3 : 1), 1.f);
    // The blow has two sources: an amount from his defence, such as 500 * 2 = 1000, and a
    // multiplier for the attack. Each charge therefore strengthens the first part.
    Strike(
        target,
        Ultimate({.initialDamage = stats.defenseTB * skillDataUltimate->damageMultiplyDef,
                  .damageMultiply = skillDataUltimate->damageMultiplyAttack,
                  .critType = AttackCritType::None,
                  .crowdControl = {Control(CrowdControlType::PARALYZE, skillDataUltimate->durationParalyze, rate)}}));
  }

  // ---- his charges
  int MostStacks() const {
    return Perk(2) ? signatureItemData->maxStackConductor : skillDataConductor->maxConductorStacks;
  }

  void AddThunderConductor(int count) {
    // At the limit there is nothing to gain, so the stats aren't reloaded for it. Without the
    // conductor skill no charges are gathered at all.
    if (!skillDataConductor || conductorStacks >= MostStacks()) return;
    // Gains beyond the limit are lost: 9 charges and a gain of 3 with a limit of 10 give 10.
    conductorStacks = std::min(conductorStacks + count, MostStacks());
    ReloadStats();
  }

  void ResetThunderConductor() {
    // The exchange clears the charges and tells whether there were any, so an empty reset costs no
    // reload.
    if (std::exchange(conductorStacks, 0) > 0) ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (conductorStacks == 0) return;
    // Perk(2) puts the item's value in place of the skill's. Eight charges at 0.05 raise his
    // defence by 0.4.
    const float each =
        Perk(2) ? signatureItemData->defIncreasePerConductor : skillDataConductor->defIncreasePerConductor;
    AddModifier({Stat::DEF_PERCENT_TB, each * float(conductorStacks)});
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    AddThunderConductor(signatureItemData->gainConductorPerAttack);
  }

  void OnSurvivedHit(const ProcessedAttackDataTB& hit) override {
    // Damage that is neither a skill nor an attack doesn't charge him. Without Perk(2) a hit is
    // worth one charge.
    if (hit.IsBySkillOrAttack()) AddThunderConductor(Perk(2) ? signatureItemData->gainConductorPerHit : 1);
  }

  void ProcessCrowdControl(CrowdControlType type) override {
    if (Perk(2) && CrowdControlControllerTB::IsHardCC(type)) ResetThunderConductor();
  }

  void OnAHeroEndTurn(const BaseUnitTB&) override {
    // The charges are tested when a turn ends, his own included, and not at the moment the last
    // one is gained. A hit that fills him up thus brings no lightning in the middle of someone's
    // action.
    if (IsDead() || !skillDataRestoreHp || conductorStacks < MostStacks()) return;
    DebugCustom::Log("[Raizin] MAX THUNDER CONDUCTOR");
    for (const Ref<BaseUnitTB>& enemy : Enemies()) ActiveUltimate(*enemy);
    // The reset has to follow the strikes: they use his defence, which still holds the bonus of
    // the full charges.
    ResetThunderConductor();
  }

  void OnInitModeDone() override {
    if (Perk(3)) TakeBuffs(signatureItemData->GetBuffOnBeginBattle(*this));
  }
};
COMPONENT(HeroRaizinTB)
}  // namespace
