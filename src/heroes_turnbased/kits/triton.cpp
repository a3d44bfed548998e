// Triton's wave rolls over all enemies and leaves shields of water behind. His defence rises with every round, and the
// first control glances off him.
#include "heroes_turnbased/hero_kit_tb.h"

// Turns his defence into damage and shields, and lets that defence grow as the battle goes on.
// OnEndRound() counts the stacks and reloads his stats, and LoadPermanentModifiers() turns the
// count into a defence bonus. CastSkill() reads the resulting defence twice, for the extra damage
// to enemies who are not frozen and for the shields that follow. A second counter, filled in
// Init(), lets TakeCCs() swallow one batch of control before it runs out.
struct SK_TritonTB_Active : UltimateTB {
  float shieldValueByDef = 0, rateFreeze = 0;
  int numberAllyBuffShield = 0, durationShield = 0, durationFreeze = 0;
  FIELDS_OF(UltimateTB, numberAllyBuffShield, shieldValueByDef, durationShield, rateFreeze, durationFreeze)
};
struct SK_TritonTB_Passive_2 : BaseSkillData {
  float buffDefPerRound = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, buffDefPerRound, maxStacks)
};
struct SK_TritonTB_Passive_3 : BaseSkillData {
  int duration = 0;
  FIELDS_OF(BaseSkillData, duration)
};
struct SI_Triton : SignatureItemData {
  float extraDefBuffPerRound = 0, extraDamageByDef = 0;
  FIELDS_OF(SignatureItemData, extraDefBuffPerRound, extraDamageByDef)
};
RECORDS(TritonTB, SK_TritonTB_Active, SK_TritonTB_Passive_2, SK_TritonTB_Passive_3, SI_Triton)

namespace {
class HeroTritonTB : public BaseHeroTB {
  KitSkillTB<SK_TritonTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_TritonTB_Passive_2> skillDataEndRoundBuff{*this};
  KitSkillTB<SK_TritonTB_Passive_3> skillDataControlResistance{*this};
  SignatureTB<SI_Triton> signatureItemData{*this};
  // remainingTurnBlockCC counts rounds, not his turns, since it goes down in OnEndRound().
  int stackEndRoundBuffs = 0, remainingTurnBlockCC = 0;

  void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) override {
    BaseHeroTB::Init(slot, isInTeamA, battle);
    if (skillDataControlResistance) remainingTurnBlockCC = skillDataControlResistance->duration;
  }

  // CastSkill() goes through Enemies() itself and does not use skillTargets.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    const Vec2 centre = mode->map->Centre();
    Object& wave = FxFor(2, "effects/duel/wave", centre - Vec2{3 * Side(), 0}).object;
    // With Side() at 1 the wave runs from 3 before the centre to 10 past it, 13 in 2 seconds. The
    // effect lives just as long, and when the blows fall after 1 second it is 3.5 past the centre.
    mode->MoveTo(wave, centre + Vec2{10 * Side(), 0}, 2, {.ease = Ease::LINEAR});
    ShakeCamera(.08f, 2);
    PlayRelease();
    co_await Seconds(1);
    for (const Ref<BaseUnitTB>& enemy : Enemies()) {
      // Freezing must come before the strike, because the next step asks whether it took hold. At
      // Perk(2) an enemy who is not frozen takes extra damage instead: 400 defence at a rate of
      // 0.5 adds 200.
      enemy->TakeCCs(
          {Control(CrowdControlType::FREEZE, skillDataUltimate->durationFreeze, skillDataUltimate->rateFreeze)});
      const float ofDefense = Perk(2) && !enemy->ccController.IsFreeze() ? signatureItemData->extraDamageByDef : 0;
      Strike(*enemy, Ultimate({.initialDamage = stats.defenseTB * ofDefense,
                               .damageMultiply = skillDataUltimate->damageMultiply,
                               .critType = AttackCritType::None}));
    }
    GiveShields();
    co_await Linger(2);
  }

  // He may be among those who are drawn, and then there is one shield less.
  void GiveShields() {
    // The shield's value is fixed here from his defence at this moment, so later changes of his
    // defence do not alter the number passed on.
    const auto shield = Lasting(EffectOverTimeType::SHIELD_WATER_TRITON, skillDataUltimate->durationShield,
                                stats.defenseTB * skillDataUltimate->shieldValueByDef);
    // Without() keeps him from being given the shield twice, as he gets his own below. If 2 are
    // drawn and he is one of them, 2 units end up shielded, otherwise 3.
    for (const Ref<BaseUnitTB>& ally :
         Without(RandomOf(Allies(), Perk(3) ? 5 : skillDataUltimate->numberAllyBuffShield), *this))
      ally->TakeEffectOverTime({shield});
    TakeEffectOverTime({shield});
  }

  void TakeCCs(const std::vector<CrowdControlDataTB>& effects) override {
    // The first batch that isn't empty is dropped whole and sets the counter to 0, even if it
    // stood at 3. An empty batch is tested first so that it doesn't use up the block.
    if (!effects.empty() && std::exchange(remainingTurnBlockCC, 0) == 0) BaseHeroTB::TakeCCs(effects);
  }

  void OnEndRound() override {
    if (skillDataEndRoundBuff && stackEndRoundBuffs < skillDataEndRoundBuff->maxStacks) {
      ++stackEndRoundBuffs;
      // The count works only through LoadPermanentModifiers(), so the stats must be reloaded after
      // each new stack.
      ReloadStats();
    }
    if (remainingTurnBlockCC > 0) --remainingTurnBlockCC;
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // Stacks are gained only with the second passive, so this test also keeps its record from
    // being read when he lacks it.
    if (stackEndRoundBuffs == 0) return;
    const float each = skillDataEndRoundBuff->buffDefPerRound + (Perk(1) ? signatureItemData->extraDefBuffPerRound : 0);
    // With 0.05 a round, 0.03 more from Perk(1) and 4 stacks, the bonus is 0.08 * 4 = 0.32.
    AddModifier({Stat::DEF_PERCENT_TB, each * float(stackEndRoundBuffs)});
  }
};
COMPONENT(HeroTritonTB)
}  // namespace
