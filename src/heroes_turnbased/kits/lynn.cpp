// Lynn's song takes energy from random enemies and heals the men of her team. Her own energy has rules of its own.
#include "heroes_turnbased/hero_kit_tb.h"

// Drains energy from enemies, heals male allies and replaces the usual gain of energy from hits
// with a rule of her own. CastSkill deals with the enemies first and the healing second, and only
// then plays her release and waits. The two passives work through the energy callbacks: one adds
// to the base gain, the other mostly stands in for it.
struct SK_LynnTB_Active : UltimateTB {
  float percentHealByAttack = 0;
  int reduceEnergy = 0, healTargets = 0;
  FIELDS_OF(UltimateTB, reduceEnergy, healTargets, percentHealByAttack)
};
struct SK_LynnTB_Passive_1 : BaseSkillData {
  int energyBonus = 0;
  FIELDS_OF(BaseSkillData, energyBonus)
};
struct SK_LynnTB_Passive_2 : BaseSkillData {
  int energyBonus = 0;
  FIELDS_OF(BaseSkillData, energyBonus)
};
RECORDS(LynnTB, SK_LynnTB_Active, SK_LynnTB_Passive_1, SK_LynnTB_Passive_2)

namespace {
class HeroLynnTB : public BaseHeroTB {
  KitSkillTB<SK_LynnTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_LynnTB_Passive_1> skillDataTakenDamage{*this};
  KitSkillTB<SK_LynnTB_Passive_2> skillDataBasicAttack{*this};

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  Routine CastSkill() override {
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      target->TakeAttack(Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
      // Follows the blow, so it takes from the energy the target has after being hit.
      target->LoseEnergy(skillDataUltimate->reduceEnergy);
      target->figure->SpawnImpact(figure->impactNormal);
    }
    // The men are sorted out first and the weakest taken from them, so a weaker woman doesn't use
    // up a place. With no men nobody is healed.
    for (const Ref<BaseUnitTB>& man : Weakest(Where(Allies(), IsMale), skillDataUltimate->healTargets)) {
      man->GetHeal(stats.attackTB * skillDataUltimate->percentHealByAttack);
      man->figure->SpawnImpact(figure->impactSkill);
    }
    PlayRelease();
    co_await Seconds(.5f);
  }

  void AdjustEnergyByNormalAttack() override {
    BaseHeroTB::AdjustEnergyByNormalAttack();
    // Comes on top of what the base class has just given.
    if (skillDataBasicAttack) ReceiveEnergy(skillDataBasicAttack->energyBonus);
  }

  // Without her first passive skill hits give her nothing, and critical ones give her less.
  void AdjustEnergyByBeingHit(const ProcessedAttackDataTB& hit) override {
    // Damage over time is ruled out separately, even when it stems from a skill or an attack.
    if (IsDead() || !skillDataTakenDamage || !hit.IsBySkillOrAttack() || IsDamageOverTime(hit.damageType)) return;
    // At full energy the base rule takes over entirely. Below it only her own rule applies: with a
    // bonus of 5 a critical hit gives 15 and any other 25.
    if (energy >= kFullEnergy) return BaseHeroTB::AdjustEnergyByBeingHit(hit);
    ReceiveEnergy(skillDataTakenDamage->energyBonus + (hit.isCrit ? 10 : 20));
  }
};
COMPONENT(HeroLynnTB)
}  // namespace
