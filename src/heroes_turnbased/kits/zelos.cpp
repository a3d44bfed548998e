// Zelos shields himself and his weakest friend before he strikes. When he is nearly done, he is ready to do it again.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_ZelosTB_Active : UltimateTB {
  float shieldValueByAttack = 0;
  int durationShield = 0;
  FIELDS_OF(UltimateTB, shieldValueByAttack, durationShield)
};
struct SK_ZelosTB_Passive_2 : BaseSkillData {
  float hpPercentTrigger = 0, shieldValueByAttack = 0;
  int durationShield = 0;
  FIELDS_OF(BaseSkillData, hpPercentTrigger, shieldValueByAttack, durationShield)
};
RECORDS(ZelosTB, SK_ZelosTB_Active, SK_ZelosTB_Passive_2)

namespace {
class HeroZelosTB : public BaseHeroTB {
  KitSkillTB<SK_ZelosTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_ZelosTB_Passive_2> skillDataTriggerLowHp{*this};
  // Handed to FellTo with the threshold and not reset anywhere in this class.
  bool isTriggeredPassive2 = false;

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }
  // He may cast with nobody to strike, since the shields are worth it alone; CastSkill checks for
  // empty targets itself.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    // Measured once by his own attack and given to both: 1000 attack times 1.5 is a shield of 1500
    // for him and the same for his friend.
    const auto shield = Lasting(EffectOverTimeType::ZELOS_SHIELD, skillDataUltimate->durationShield,
                                stats.attackTB * skillDataUltimate->shieldValueByAttack);
    TakeEffectOverTime({shield});
    // He is left out because he has his shield already. When he is alone the loop does not run.
    for (const Ref<BaseUnitTB>& ally : Weakest(Without(Allies(), *this), 1)) ally->TakeEffectOverTime({shield});
    if (skillTargets.empty()) co_return;
    StrikeAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
    PlayImpact();
    co_await Seconds(.35f);
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    if (!skillDataTriggerLowHp || !FellTo(skillDataTriggerLowHp->hpPercentTrigger, isTriggeredPassive2)) return;
    // Full energy at once, whatever he had. The shield beside it uses this skill's own share and
    // duration, not those of the ultimate.
    ReceiveEnergy(kFullEnergy);
    TakeEffectOverTime({Lasting(EffectOverTimeType::ZELOS_SHIELD, skillDataTriggerLowHp->durationShield,
                                stats.attackTB * skillDataTriggerLowHp->shieldValueByAttack)});
  }
};
COMPONENT(HeroZelosTB)
}  // namespace
