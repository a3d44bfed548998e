// Inistar dashes at the weakest enemy and strikes him again and again; then her cat falls upon all of them.
#include "heroes_turnbased/hero_kit_tb.h"

// BeginSkill picks and reaches one enemy, CastSkill stabs him and then sends the cat at everybody
// through ApplyPetDamage. Each stab and each claw adds to ultimateDamageDealt, and with Perk(2)
// ApplySignaturePureDamage reads those sums at the end, so the order of the steps matters.
// GetExtraPureDamage serves stabs, claws and normal attacks alike. Perk(1) swaps in stronger claws
// and also lifts the condition that an enemy must burn.
struct SK_InistarTB_0 : UltimateTB {
  float rateDebuff = 0, percentDefReduce = 0, petDamageMultiply = 0, percentAttackReduce = 0;
  float petDamageBurn = 0;
  int totalStrikes = 0, durationDebuff = 0;
  FIELDS_OF(UltimateTB, totalStrikes, rateDebuff, percentDefReduce, durationDebuff, petDamageMultiply,
            percentAttackReduce, petDamageBurn)
};
struct SK_InistarTB_2 : BaseSkillData {
  float debuffBlock = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, debuffBlock, duration)
};
struct SK_InistarTB_3 : BaseSkillData {
  float pureDamageByMaxHp = 0, maxDamageByAttack = 0;
  FIELDS_OF(BaseSkillData, pureDamageByMaxHp, maxDamageByAttack)
};
struct SI_Inistar : SignatureItemData {
  float petDamageMultiply = 0, petDebuffAttack = 0, hpTriggerExtraDamage = 0, extraPureDamageByHp = 0;
  float maxDamageByAttack = 0;
  int duration = 0;
  FIELDS_OF(SignatureItemData, duration, petDamageMultiply, petDebuffAttack, hpTriggerExtraDamage, extraPureDamageByHp,
            maxDamageByAttack)
};
RECORDS(InistarTB, SK_InistarTB_0, SK_InistarTB_2, SK_InistarTB_3, SI_Inistar)

namespace {
class HeroInistarTB : public BaseHeroTB {
  KitSkillTB<SK_InistarTB_0> skDataUltimate{*this};
  KitSkillTB<SK_InistarTB_2> skDataNormalAttack{*this};
  KitSkillTB<SK_InistarTB_3> skDataExtraPureDamage{*this};
  SignatureTB<SI_Inistar> signatureItemData{*this};
  // It holds the sums of one ultimate and is emptied at the start of the next. Looking up an enemy
  // with no entry yet makes one with 0, which both adding and comparing rely on.
  std::map<int, float> ultimateDamageDealt;  // by battle id

  Routine BeginSkill() override {
    skillTargets = Weakest(Enemies(), 1);
    // Both the run and the stabs take the front of the list, so an empty one must end the skill
    // here.
    if (skillTargets.empty()) co_return;
    co_await figure->RunTo(*skillTargets.front(), .433f);
    co_await Cast();
  }

  Routine CastSkill() override {
    constexpr float kLeap = .5f;
    ultimateDamageDealt.clear();
    // She can die between two stabs, so every round asks again whether she is alive.
    for (int strike = 1; strike <= skDataUltimate->totalStrikes && !IsDead(); ++strike) {
      // Strikes count from 1, so with totalStrikes at 4 the third and the fourth are deep and the
      // first two are plain.
      Stab(*skillTargets.front(), strike >= 3);
      co_await figure->PlayUntil("attack", "attack");
    }
    if (IsDead()) co_return;
    Launch(Feet(), EnemyCentre(), kLeap, 2);
    // The cat lands .5 s after its leap, and what ApplyPetDamage puts off comes another .3 s
    // later, at .8 s.
    Later(kLeap, [this] { ApplyPetDamage(); });
    co_await CompleteSkill(1);
  }

  void Stab(BaseUnitTB& target, bool isDeep) {
    AttackDataTB stab = Ultimate({.damageMultiply = skDataUltimate->damageMultiply});
    if (isDeep) {
      stab.extraDamage = GetExtraPureDamage(target);
      stab.debuffs = {Change(Stat::DEF_PERCENT_TB, -skDataUltimate->percentDefReduce, skDataUltimate->durationDebuff,
                             {.chance = skDataUltimate->rateDebuff})};
    }
    // The damage that Strike returns goes on the account of this enemy, where the claws will add
    // theirs.
    ultimateDamageDealt[target.battleId] += Strike(target, stab);
    figure->ShowAttack();
  }

  void ApplyPetDamage() {
    const float weakening = Perk(1) ? signatureItemData->petDebuffAttack : skDataUltimate->percentAttackReduce;
    AttackDataTB claws{
        .attacker = *this,
        .attackType = AttackTypeTB::ACTIVE_SKILL,
        .damageMultiply = Perk(1) ? signatureItemData->petDamageMultiply : skDataUltimate->petDamageMultiply,
        .damageOverTime = {Dot(AttackTypeTB::ACTIVE_SKILL, DamageOverTimeType::BURN, skDataUltimate->durationDebuff,
                               skDataUltimate->petDamageBurn)},
        .debuffs = {Change(Stat::ATTACK_PERCENT_TB, -weakening, skDataUltimate->durationDebuff)}};
    // The list is kept because the strength she gains below is counted from it, including enemies
    // the claws may kill: a weakening of .1 on 4 enemies gives her .4.
    const UnitsTB enemies = Enemies();
    for (const Ref<BaseUnitTB>& enemy : enemies) {
      // The same claws are used for all, but this part depends on the enemy and is set anew for
      // each. It is worked out before the attack, so the burn that the claws themselves bring does
      // not count yet.
      claws.extraDamage = GetExtraPureDamage(*enemy);
      ultimateDamageDealt[enemy->battleId] += enemy->TakeAttack(claws);
      ApplyBlockDebuff(*enemy);
      enemy->figure->SpawnImpact("effects/duel/paws");
    }
    PlayImpact(CameraShakeType::Heavy);
    // The gain is worked out now and copied into the lambda, as the list of enemies is gone when
    // it runs. Her buff lasts one longer than the debuffs on the enemies.
    Later(.3f, [this, taken = weakening * float(enemies.size())] {
      if (Perk(2)) ApplySignaturePureDamage();
      if (Perk(3)) TakeBuffs({Change(Stat::ATTACK_PERCENT_TB, taken, skDataUltimate->durationDebuff + 1)});
    });
  }

  void ApplySignaturePureDamage() {
    // Enemies() is asked afresh here, since .3 s have passed since the claws struck.
    for (const Ref<BaseUnitTB>& enemy : Enemies()) {
      const float maxHp = enemy->stats.maxHpTB;
      // Only those who lost enough to this ultimate are hit again. With 1000 maximum health and a
      // trigger of .3, a sum of 250 is passed over and 300 is enough.
      if (ultimateDamageDealt[enemy->battleId] < maxHp * signatureItemData->hpTriggerExtraDamage) continue;
      // Her attack limits the share of the enemy's health: 1000 at .1 would be 100, but attack 200
      // at .4 allows only 80.
      const float damage = std::min(maxHp * signatureItemData->extraPureDamageByHp,
                                    stats.attackTB * signatureItemData->maxDamageByAttack);
      enemy->TakeDamage(HpPercentHit(*enemy, AttackTypeTB::SIGNATURE_ITEM, damage), true);
    }
  }

  float GetExtraPureDamage(const BaseUnitTB& enemy) const {
    // Without the passive, or against an enemy who does not burn while she lacks the perk, this is
    // 0, so callers can assign the result without a check of their own.
    if (!skDataExtraPureDamage || !(Perk(1) || enemy.damageOverTimeController.Has(DamageOverTimeType::BURN))) return 0;
    return std::min(enemy.stats.maxHpTB * skDataExtraPureDamage->pureDamageByMaxHp,
                    stats.attackTB * skDataExtraPureDamage->maxDamageByAttack);
  }

  void ApplyBlockDebuff(BaseUnitTB& enemy) {
    if (skDataNormalAttack)
      enemy.TakeDebuffs({Change(Stat::BLOCK_TB, -skDataNormalAttack->debuffBlock, skDataNormalAttack->duration)});
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    attack.extraDamage = GetExtraPureDamage(target);
    return attack;
  }

  void ApplyNormalAttack(BaseUnitTB& target) override {
    // The block debuff comes after the blow, so it helps the attacks that follow.
    BaseHeroTB::ApplyNormalAttack(target);
    ApplyBlockDebuff(target);
  }
};
COMPONENT(HeroInistarTB)
}  // namespace
