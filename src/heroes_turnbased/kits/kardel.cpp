// Rufus strikes the weakest in front and looks after the weakest of his friends. Hits that he takes mend him a little.
#include "heroes_turnbased/hero_kit_tb.h"

// Joins each of this hero's blows to healing that is measured by his attack. The ultimate strikes
// and then heals a friend, a normal attack may do the same on a lucky roll, and both go through
// HealWeakestFriend with a factor of their own. Being hit heals only himself, through a separate
// passive.
struct SK_KardelTB_Active : UltimateTB {
  float percentHealByAttack = 0;
  FIELDS_OF(UltimateTB, percentHealByAttack)
};
struct SK_KardelTB_Passive_1 : BaseSkillData {
  float rateHeal = 0, percentHealByAttack = 0;
  FIELDS_OF(BaseSkillData, rateHeal, percentHealByAttack)
};
struct SK_KardelTB_Passive_2 : BaseSkillData {
  float percentHealByAttack = 0;
  FIELDS_OF(BaseSkillData, percentHealByAttack)
};
RECORDS(KardelTB, SK_KardelTB_Active, SK_KardelTB_Passive_1, SK_KardelTB_Passive_2)

namespace {
class HeroKardelTB : public BaseHeroTB {
  KitSkillTB<SK_KardelTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_KardelTB_Passive_1> skillDataBasicAttackHeal{*this};
  KitSkillTB<SK_KardelTB_Passive_2> skillDataTakeDamage{*this};

  Routine BeginSkill() override { return CastAtTarget(); }
  // The weakest is sought only among what FrontElseRandom returns, not among all enemies.
  UnitsTB GetActiveSkillTargets() override { return Weakest(FrontElseRandom(1), 1); }

  // He is taken out before the weakest is picked, so his own low HP can't draw the heal. With 200
  // attack and a factor of 0.5 it asks for 100.
  void HealWeakestFriend(float ofAttack) { HealAll(Weakest(Without(Allies(), *this), 1), stats.attackTB * ofAttack); }

  Routine CastSkill() override {
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
    HealWeakestFriend(skillDataUltimate->percentHealByAttack);
    co_await Withdraw(CameraShakeType::Light);
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // The passive is tested first, so without it no roll is made and its record isn't read.
    if (skillDataBasicAttackHeal && chance.Roll(skillDataBasicAttackHeal->rateHeal))
      HealWeakestFriend(skillDataBasicAttackHeal->percentHealByAttack);
  }

  void OnSurvivedHit(const ProcessedAttackDataTB& hit) override {
    // The heal depends on his attack and not on the size of the hit; damage that is neither skill
    // nor attack gives nothing.
    if (skillDataTakeDamage && hit.IsBySkillOrAttack())
      GetHeal(stats.attackTB * skillDataTakeDamage->percentHealByAttack);
  }
};
COMPONENT(HeroKardelTB)
}  // namespace
