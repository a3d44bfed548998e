// Pavel's bottles rain on the strongest enemies; when the last one has burst, they feel it all at once.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate plays its whole barrage first and deals the damage in one go at the end. It picks
// the enemies with the highest attack, raises Pavel's own attack and lowers theirs.
struct SK_PavelActiveTB : UltimateTB {
  float attackDecrease = 0, attackIncrease = 0;
  int durationDebuff = 0, durationBuff = 0;
  FIELDS_OF(UltimateTB, attackDecrease, durationDebuff, attackIncrease, durationBuff)
};
RECORDS(PavelTB, SK_PavelActiveTB)

namespace {
class HeroPavelTB : public BaseHeroTB {
  KitSkillTB<SK_PavelActiveTB> skillDataUltimate{*this};

  UnitsTB GetActiveSkillTargets() override { return Highest(Enemies(), skillDataUltimate->targets, &Stats::attackTB); }
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    co_await Barrage();
    // The barrage takes time, and Pavel may fall during it; then neither the buff nor the blow
    // comes.
    if (IsDead()) co_return;
    // The buff goes before the blow, so that the attack can be reckoned with it.
    TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, skillDataUltimate->attackIncrease, skillDataUltimate->durationBuff)});
    AttackAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                      .debuffs = {Change(Stat::ATTACK_PERCENT_TB, -skillDataUltimate->attackDecrease,
                                                         skillDataUltimate->durationDebuff)}}));
    co_await Seconds(.5f);
  }
};
COMPONENT(HeroPavelTB)
}  // namespace
