// Ansel's bolts strike random enemies, the first one hardest, and may stun. He answers the ultimates of his friends.
#include "core/named_numbers.h"
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_DrStrangeActiveTB : UltimateTB {
  int durationStun = 0;
  std::vector<float> damageMultiplyByIndex, rateStunByIndex;  // by bolts; further ones are plain hits

  // Names count from 1 while the lists count from 0, so the first bolt gives damage1 and stun1.
  // The lists are walked apart because their lengths may differ.
  void AddNumbers(NamedNumbers& numbers) const override {
    for (std::size_t bolt = 0; bolt < damageMultiplyByIndex.size(); ++bolt)
      numbers.Add(Format("damage{0}", bolt + 1), damageMultiplyByIndex[bolt]);
    for (std::size_t bolt = 0; bolt < rateStunByIndex.size(); ++bolt)
      numbers.Add(Format("stun{0}", bolt + 1), rateStunByIndex[bolt]);
  }
  FIELDS_OF(UltimateTB, damageMultiplyByIndex, rateStunByIndex, durationStun)
};
struct SK_DrStrangePassiveTB_1 : BaseSkillData {
  float damageMultiply = 0, rateStun = 0;
  int durationStun = 0;
  FIELDS_OF(BaseSkillData, damageMultiply, rateStun, durationStun)
};
struct SK_DrStrangePassiveTB_3 : BaseSkillData {
  float hpPercentTrigger = 0, damageReductionIncrease = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, hpPercentTrigger, damageReductionIncrease, duration)
};
struct SI_DrStan : SignatureItemData {
  float damageToDisableEnemy = 0, rateSkipDamage = 0;
  int speedIncreasePerRound = 0;

  // Stacks add up in whole numbers before the change to float: 3 stacks at 5 give 15 speed.
  StatsModifiers GetSpeedModifiers(int stacks) const {
    return {{Stat::SPEED_TB, float(stacks * speedIncreasePerRound)}};
  }
  FIELDS_OF(SignatureItemData, damageToDisableEnemy, speedIncreasePerRound, rateSkipDamage)
};
RECORDS(DrStrangeTB, SK_DrStrangeActiveTB, SK_DrStrangePassiveTB_1, SK_DrStrangePassiveTB_3, SI_DrStan)

namespace {
class HeroDrStrangeTB : public BaseHeroTB {
  KitSkillTB<SK_DrStrangeActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_DrStrangePassiveTB_1> skillDataStun{*this};
  KitSkillTB<SK_DrStrangePassiveTB_3> skillDataTriggerDamageReduction{*this};
  SignatureTB<SI_DrStan> signatureItemData{*this};
  // Kept between hits for FellTo, which gets it along with the threshold. Nothing else in this kit
  // touches it.
  bool isTriggeredPassive3 = false;
  // Rises by one in OnAHeroEndTurn and has no upper limit there. It grows only with the second
  // perk, so a count above 0 means that the signature item can be read.
  int speedStacks = 0;

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }

  Routine CastSkill() override {
    ShakeCamera(.15f, .5f);
    co_await Shoot(skillTargets, .35f);
    for (std::size_t bolt = 0; bolt < skillTargets.size(); ++bolt) {
      BaseUnitTB& target = *skillTargets[bolt];
      Strike(target, BoltFor(target, bolt));
      // Apart from the bolt, so that it comes after the damage for everybody.
      const std::vector<float>& rates = skillDataUltimate->rateStunByIndex;
      // A bolt beyond the end of the rates gets a chance of 0: with rates of .5 and .3 the third
      // bolt has none.
      target.TakeCCs(
          {Control(CrowdControlType::STUN, skillDataUltimate->durationStun, bolt < rates.size() ? rates[bolt] : 0)});
    }
    PlayImpact();
  }

  // Bolts are told apart by their position in skillTargets, so the order of the targets decides
  // who is hit hardest.
  AttackDataTB BoltFor(const BaseUnitTB& target, std::size_t bolt) {
    const std::vector<float>& factors = skillDataUltimate->damageMultiplyByIndex;
    // Past the end of the factors the attack is made without Ultimate(), and its damageMultiply
    // stays at the default.
    if (bolt >= factors.size())
      return {.attacker = *this, .attackType = AttackTypeTB::ACTIVE_SKILL, .critType = AttackCritType::None};
    // Looked at before the stun of this bolt is given in CastSkill, so only an earlier disability
    // counts. A factor of 1.5 with damageToDisableEnemy at .4 becomes 2.1.
    const bool isHelpless = Perk(1) && target.ccController.IsDisableAction();
    return Ultimate({.damageMultiply = factors[bolt] * (isHelpless ? 1 + signatureItemData->damageToDisableEnemy : 1),
                     .critType = AttackCritType::None});
  }

  void OnHeroUseUltimate(BaseUnitTB& caster) override {
    // His own ultimate and those of enemies draw no answer, nor does he answer when dead or while
    // the passive is locked.
    if (IsDead() || !skillDataStun || &caster == this || !IsAlly(caster)) return;
    StrikeAll(
        RandomEnemies(1),
        {.attacker = *this,
         .attackType = AttackTypeTB::PASSIVE_SKILL,
         .damageMultiply = skillDataStun->damageMultiply,
         .critType = AttackCritType::None,
         .crowdControl = {Control(CrowdControlType::STUN, skillDataStun->durationStun, skillDataStun->rateStun)}});
  }

  float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) override {
    // The roll stands last, so it is made only for a living hero with the perk and a hit by skill
    // or attack. When it succeeds the base class isn't called at all, and the hit counts as 0
    // damage.
    if (IsDead() || !Perk(3) || !hit.IsBySkillOrAttack() || !chance.Roll(signatureItemData->rateSkipDamage))
      return BaseHeroTB::TakeDamage(hit, isShown);
    ShowBlock();
    return 0;
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    if (skillDataTriggerDamageReduction &&
        FellTo(skillDataTriggerDamageReduction->hpPercentTrigger, isTriggeredPassive3))
      TakeBuffs({Change(Stat::DAMAGE_REDUCTION_TB, skillDataTriggerDamageReduction->damageReductionIncrease,
                        skillDataTriggerDamageReduction->duration)});
  }

  void OnAHeroEndTurn(const BaseUnitTB&) override {
    // Runs after the turn of any hero, not just his own, and gives a stack unless he is already
    // the fastest. Being dead is ruled out first, so the list of the living holds at least himself
    // and front() is valid.
    if (IsDead() || !Perk(2) || Highest(mode->GetAliveHeroes(), 1, &Stats::speedTB).front().Get() == this) return;
    ++speedStacks;
    // The stack reaches his speed only through LoadPermanentModifiers, so the stats are loaded
    // again at once and the next comparison sees the new speed.
    ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (speedStacks > 0) modifiers += signatureItemData->GetSpeedModifiers(speedStacks);
  }
};
COMPONENT(HeroDrStrangeTB)
}  // namespace
