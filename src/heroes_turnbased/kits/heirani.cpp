// Heirani marks whom she strikes and who strikes her; every critical hit on the marked is punished. When her shield
// ends, her team hits more critically.
#include "heroes_turnbased/hero_kit_tb.h"

// Marks are HEIRANI_PUNISH effects that Mark lays on an enemy, either because she struck him or
// because he struck her. OnHeroTakeDamage watches the hits of the battle, and on a critical one
// Punish turns the stacks on the victim into damage. The ultimate puts up her shield first and
// strikes afterwards; BreakShield pays out the crit buff when that shield ends. With Perk(3) the
// shield also goes to allies, and whoever hits them while they wear it may be marked too.
struct SK_HeiraniActiveTB : UltimateTB {
  float valueShieldByMaxHp = 0, breakShieldBuffCrit = 0;
  int durationShield = 0, breakShieldBuffDuration = 0;
  FIELDS_OF(UltimateTB, valueShieldByMaxHp, durationShield, breakShieldBuffCrit, breakShieldBuffDuration)
};
struct SK_HeiraniPassiveTB_2 : BaseSkillData {
  float rateDebuff = 0, damageByMaxHp = 0, maxDamageByAttack = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, rateDebuff, maxStacks, damageByMaxHp, maxDamageByAttack)
};
struct SK_HeiraniPassiveTB_3 : BaseSkillData {
  float rateDebuff = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, rateDebuff, maxStacks)
};
struct SI_Heirani : SignatureItemData {
  float rateDebuff = 0, debuffDef = 0, debuffCritRate = 0;
  int duration = 0, buffTargets = 0;

  // The unit is Heirani herself, as CastSkill passes *this, and not the enemy who gets the
  // debuffs. The record holds positive amounts, which are turned negative here.
  std::vector<StatsAdjustmentDataTB> GetUltimateDebuffs(BaseUnitTB& unit) const {
    return {{unit, {Stat::DEF_PERCENT_TB, -debuffDef}, duration},
            {unit, {Stat::CRIT_RATE_TB, -debuffCritRate}, duration}};
  }
  FIELDS_OF(SignatureItemData, rateDebuff, debuffDef, debuffCritRate, duration, buffTargets)
};
RECORDS(HeiraniTB, SK_HeiraniActiveTB, SK_HeiraniPassiveTB_2, SK_HeiraniPassiveTB_3, SI_Heirani)

namespace {
class HeroHeiraniTB : public BaseHeroTB {
  KitSkillTB<SK_HeiraniActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_HeiraniPassiveTB_2> skillDataAttackDebuff{*this};
  KitSkillTB<SK_HeiraniPassiveTB_3> skillDataDefenseDebuff{*this};
  SignatureTB<SI_Heirani> signatureItemData{*this};

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(skillDataUltimate->targets); }
  // The shield goes up before any target is looked at, so a cast has something to do even with an
  // empty list.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    // The strength comes from her own maximum health, also for the allies who get the same shield
    // below: 2000 health and .2 make 400 for each wearer.
    const auto shield = Lasting(EffectOverTimeType::HEIRANI_SHIELD, skillDataUltimate->durationShield,
                                stats.maxHpTB * skillDataUltimate->valueShieldByMaxHp);
    TakeEffectOverTime({shield});
    // She is taken out of the list because she has just put on her own shield; otherwise she could
    // use up one of the buffTargets places.
    if (Perk(3))
      for (const Ref<BaseUnitTB>& ally : Weakest(Without(Allies(), *this), signatureItemData->buffTargets))
        ally->TakeEffectOverTime({shield});

    co_await Drop(skillTargets, .5f);
    AttackDataTB beam = Ultimate({.damageMultiply = skillDataUltimate->damageMultiply});
    if (Perk(2)) beam.debuffs = signatureItemData->GetUltimateDebuffs(*this);
    // The mark follows the blow, so the mark that this blow earns is not yet there when its own
    // damage is dealt.
    for (const Ref<BaseUnitTB>& target : skillTargets) {
      Strike(*target, beam);
      ApplyAttackDebuff(*target);
    }
    PlayImpact(CameraShakeType::Light);
    co_await Seconds(.5f);
  }

  // The type is checked because only the end of her own kind of shield may set off the buff.
  void BreakShield(EffectOverTimeType type) override {
    if (type == EffectOverTimeType::HEIRANI_SHIELD)
      BuffAllies({Change(Stat::CRIT_RATE_TB, skillDataUltimate->breakShieldBuffCrit,
                         skillDataUltimate->breakShieldBuffDuration)});
  }

  // ---- her marks
  void Mark(BaseUnitTB& enemy, Odds odds) {
    // The perk replaces the chance of both kinds of mark, from attack and from defence, but leaves
    // their limit of stacks alone.
    if (Perk(1)) odds.chance = signatureItemData->rateDebuff;
    // The value carried by the mark is not its damage. Punish works the damage out from the number
    // of stacks when a critical hit lands.
    enemy.TakeEffectOverTime({Lasting(EffectOverTimeType::HEIRANI_PUNISH, kWholeBattle, float(battleId + 1), odds)});
  }
  void ApplyAttackDebuff(BaseUnitTB& enemy) {
    if (skillDataAttackDebuff) Mark(enemy, {skillDataAttackDebuff->rateDebuff, skillDataAttackDebuff->maxStacks});
  }
  // A hit may come without an attacker, so the reference is tested before it is followed.
  void ApplyDefenseDebuff(const Ref<BaseUnitTB>& attacker) {
    if (skillDataDefenseDebuff && attacker)
      Mark(*attacker, {skillDataDefenseDebuff->rateDebuff, skillDataDefenseDebuff->maxStacks});
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    for (const Ref<BaseUnitTB>& target : normalAttackTargets) ApplyAttackDebuff(*target);
  }

  // The attacker is marked after the base class has dealt with the hit, and nothing here asks
  // whether she lived through it.
  float TakeAttack(const AttackDataTB& attack) override {
    const float taken = BaseHeroTB::TakeAttack(attack);
    ApplyDefenseDebuff(attack.attacker);
    return taken;
  }

  // Also when she has fallen.
  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // Damage that is neither skill nor attack neither punishes nor marks.
    if (!hit.IsBySkillOrAttack()) return;
    BaseUnitTB& victim = *hit.victim;
    if (hit.isCrit) Punish(victim);
    // Passing *this narrows the count to shields that come from her. She is left out as a victim
    // below because TakeAttack already marks those who strike her, and they would get a second try
    // at the same chance.
    const bool wearsHerShield =
        victim.effectOverTimeController.GetStacks(EffectOverTimeType::HEIRANI_SHIELD, *this) > 0;
    if (Perk(3) && &victim != this && wearsHerShield) ApplyDefenseDebuff(hit.attacker);
  }

  void Punish(BaseUnitTB& victim) {
    const int marks = victim.effectOverTimeController.GetStacks(EffectOverTimeType::HEIRANI_PUNISH, *this);
    if (marks == 0) return;
    // Her health and attack set the damage, not the victim's. With 2000 health, .02 and 3 marks
    // the first term is 120; with attack 100 and a factor of 1 the limit is 100, so 100 is dealt.
    // The marks are only read, not used up, here.
    const float damage = std::min(stats.maxHpTB * skillDataAttackDebuff->damageByMaxHp * float(marks),
                                  stats.attackTB * skillDataAttackDebuff->maxDamageByAttack);
    DebugCustom::LogFormat("stacks={0}, maxHp={1}, damage={2}", marks, stats.maxHpTB, damage);
    victim.TakeDamage(HpPercentHit(victim, AttackTypeTB::PASSIVE_SKILL, damage), false);
    // The lambda outlives this call, so it holds its own reference to the victim and a copy of the
    // amount.
    Later(.2f, [victim = Ref(victim), damage] { ShowLoss(*victim, damage, {1, 235 / 255.f, 4 / 255.f}); });
  }
};
COMPONENT(HeroHeiraniTB)
}  // namespace
