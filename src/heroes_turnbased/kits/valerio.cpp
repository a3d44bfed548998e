// Valerio's poisoned arrows rain on the back line. He hunts the weakest, and thrives on every kill.
#include "heroes_turnbased/hero_kit_tb.h"

// Links kills to further turns, healing and poison. CastSkill() and NormalAttack() note a kill in
// hasKilled, and TakeTurn() uses up that note to run the base turn again while Perk(1) and the
// limit allow it. OnHeroDie() answers his kills separately, with a heal and fresh poison, and
// leaves the note alone. Another flag, isAction, marks the end of his first turn, when the opening
// damage reduction from Perk(2) is dropped.
struct SK_ValerioActiveTB : UltimateTB {
  float damageMultiplyPoison = 0;
  int numberTarget = 0, durationPoison = 0;
  FIELDS_OF(UltimateTB, numberTarget, damageMultiplyPoison, durationPoison)
};
struct SK_ValerioPassiveTB_2 : BaseSkillData {
  float damageMultiply = 0;
  FIELDS_OF(BaseSkillData, damageMultiply)
};
struct SK_ValerioPassiveTB_3 : BaseSkillData {
  float multiplyHpHeal = 0, damageMultiplyPoison = 0;
  int numberTargetPoison = 0, durationPoison = 0;
  FIELDS_OF(BaseSkillData, multiplyHpHeal, damageMultiplyPoison, numberTargetPoison, durationPoison)
};
struct SI_Valerio : SignatureItemData {
  float damageReduction = 0;  // for the item's text; the battle has it fixed
  float rateStun = 0;
  int maxExtraTurns = 0, durationStun = 0;

  static StatsModifiers GetBeginBattleModifiers() { return {{Stat::DAMAGE_REDUCTION_TB, .2f}}; }
  FIELDS_OF(SignatureItemData, maxExtraTurns, damageReduction, rateStun, durationStun)
};
RECORDS(ValerioTB, SK_ValerioActiveTB, SK_ValerioPassiveTB_2, SK_ValerioPassiveTB_3, SI_Valerio)

namespace {
class HeroValerioTB : public BaseHeroTB {
  KitSkillTB<SK_ValerioActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_ValerioPassiveTB_2> skillDataFocusWeakestEnemy{*this};
  KitSkillTB<SK_ValerioPassiveTB_3> skillDataRegenAndPoison{*this};
  SignatureTB<SI_Valerio> signatureItemData{*this};
  bool isAction = false;   // he has had his first turn
  bool hasKilled = false;  // in this action, in a way that earns another
  // Nothing in this class sets this back, so maxExtraTurns limits his extra turns in total and not
  // for each turn.
  int extraTurns = 0;

  // Extra turns lie inside his turn: nothing ticks or runs out between them.
  Routine TakeTurn() override {
    co_await BaseHeroTB::TakeTurn();
    // The flag is cleared as it is read, so each extra turn needs a new kill. With a maximum of 2,
    // a third kill in a row ends the loop.
    while (std::exchange(hasKilled, false) && Perk(1) && extraTurns < signatureItemData->maxExtraTurns) {
      if (Enemies().empty()) co_return;  // his energy is for the next battle
      ++extraTurns;
      DebugCustom::LogFormat("{0} extra turns={1}", object.name, extraTurns);
      co_await BaseHeroTB::TakeTurn();
    }
  }

  UnitsTB GetActiveSkillTargets() override { return BackElseRandom(skillDataUltimate->numberTarget); }

  Routine CastSkill() override {
    co_await Drop(skillTargets, .35f, Fall::SLANTED);
    const auto poison = Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::POISON, skillDataUltimate->durationPoison,
                            skillDataUltimate->damageMultiplyPoison);
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      Strike(*target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply, .damageOverTime = {poison}}));
      // Both the stun and the extra turn from an ultimate's kill belong to Perk(3); without it the
      // ultimate never sets hasKilled.
      if (!Perk(3)) continue;
      // The flag is only ever raised in this loop, so one dead target is enough and a later
      // survivor does not undo it.
      if (target->IsDead()) hasKilled = true;
      // The strike carries the poison, so the test comes after it. Any poison on the target will
      // do, whoever put it there.
      if (target->damageOverTimeController.Has(DamageOverTimeType::POISON))
        target->TakeCCs(
            {Control(CrowdControlType::STUN, signatureItemData->durationStun, signatureItemData->rateStun)});
    }
    ShakeCamera(CameraShakeType::Light);
    co_await Seconds(.05f);
    PlayImpact();
  }

  Routine NormalAttack() override {
    co_await BaseHeroTB::NormalAttack();
    // Read after the base attack has run to its end. Only the first target counts, and the empty
    // list must be ruled out before front() is called.
    hasKilled = !normalAttackTargets.empty() && normalAttackTargets.front()->IsDead();
  }

  UnitsTB GetNormalAttackTargets() override {
    return skillDataFocusWeakestEnemy ? Weakest(Enemies(), 1) : BaseHeroTB::GetNormalAttackTargets();
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataFocusWeakestEnemy) attack.damageMultiply = skillDataFocusWeakestEnemy->damageMultiply;
    return attack;
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    // Allies who die are left out, and so are enemies killed by others.
    if (!skillDataRegenAndPoison || !IsMine(hit) || IsAlly(*hit.victim)) return;
    // The heal grows with his attack, not with his health: 500 attack at 0.6 gives 300.
    GetHeal(stats.attackTB * skillDataRegenAndPoison->multiplyHpHeal);
    for (const Ref<BaseUnitTB>& enemy : RandomEnemies(skillDataRegenAndPoison->numberTargetPoison))
      enemy->TakeDOTs({Dot(AttackTypeTB::PASSIVE_SKILL, DamageOverTimeType::POISON,
                           skillDataRegenAndPoison->durationPoison, skillDataRegenAndPoison->damageMultiplyPoison)});
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    // The actor is tested first, so the turns of others don't raise the flag. std::exchange()
    // returns the old value, so the stats are reloaded only after his first turn and not after
    // later ones.
    if (&actor == this && !std::exchange(isAction, true)) ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The reduction goes in on each reload until isAction is set; the reload at the end of his
    // first turn is what takes it away.
    if (Perk(2) && !isAction) modifiers += SI_Valerio::GetBeginBattleModifiers();
  }
};
COMPONENT(HeroValerioTB)
}  // namespace
