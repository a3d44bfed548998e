// Bracken's bullets hammer random enemies, who feel it when he stops. Whom he hurts slows down, and he himself gets
// faster with every round.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate draws random enemies, plays its barrage on them and deals the damage once at the
// end, with a debuff on their critical rate. Separately, each hit of his slows its victim, and
// each round end gives him a stacking speed buff. The class has no fields for state; slows and
// stacks are kept as buffs and debuffs on the units.
struct SK_RamboActiveTB : UltimateTB {
  float critDecrease = 0;
  int durationDebuff = 0;
  FIELDS_OF(UltimateTB, critDecrease, durationDebuff)
};
struct SK_RamboPassiveTB_1 : BaseSkillData {
  float speedDecrease = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, speedDecrease, durationDebuff)
};
struct SK_RamboPassiveTB_2 : BaseSkillData {
  float speedIncrease = 0;
  int durationBuff = 0, buffMaxStacks = 0;
  FIELDS_OF(BaseSkillData, speedIncrease, durationBuff, buffMaxStacks)
};
RECORDS(RamboTB, SK_RamboActiveTB, SK_RamboPassiveTB_1, SK_RamboPassiveTB_2)

namespace {
class HeroRamboTB : public BaseHeroTB {
  KitSkillTB<SK_RamboActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_RamboPassiveTB_1> skillDataExtraDamageToIntel{*this};
  KitSkillTB<SK_RamboPassiveTB_2> skillDataEndTurnBuff{*this};

  // The draw is made once for the cast, so the final blow goes to the same skillTargets list and
  // not to a new draw.
  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    co_await Barrage();
    // He may be killed while the barrage is still running, and then the final blow is dropped.
    if (IsDead()) co_return;
    AttackAll(skillTargets, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                                      .debuffs = {Change(Stat::CRIT_RATE_TB, -skillDataUltimate->critDecrease,
                                                         skillDataUltimate->durationDebuff)}}));
    co_await Seconds(.5f);
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // The slow follows his hits of every kind, the ultimate's as well as the normal attack's, and
    // no attribute of the victim is tested.
    if (skillDataExtraDamageToIntel && IsMine(hit))
      hit.victim->TakeDebuffs({Change(Stat::SPEED_PERCENT_TB, -skillDataExtraDamageToIntel->speedDecrease,
                                      skillDataExtraDamageToIntel->durationDebuff)});
  }

  void OnEndRound() override {
    // The buff is tied to the round and not to his own turn. With speedIncrease 0.1 and
    // buffMaxStacks 3 the stacks come to 0.3 at most, and to reach that durationBuff must be long
    // enough for them to overlap.
    if (skillDataEndTurnBuff)
      TakeBuffs({Change(Stat::SPEED_PERCENT_TB, skillDataEndTurnBuff->speedIncrease, skillDataEndTurnBuff->durationBuff,
                        {.maxStacks = skillDataEndTurnBuff->buffMaxStacks})});
  }
};
COMPONENT(HeroRamboTB)
}  // namespace
