// Rime's storm of ice strikes all enemies and may freeze the slowest. Once he is hard pressed, who strikes him may
// freeze too.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate shows five waves of ice, deals its damage once and then tries to freeze the slowest
// survivors. OnSurvivedHit first sets off the armour when his health has fallen far enough, and on
// later hits may freeze the attacker. Two of the signature perks live in LoadPermanentModifiers,
// which depends on isDoneAction and on how many enemies are frozen. OnAHeroEndTurn therefore
// reloads his stats after each turn, whoever had it.
struct SK_IceElementalTB_0 : UltimateTB {
  float rateFreeze = 0;
  int targetFreeze = 0, durationFreeze = 0;
  FIELDS_OF(UltimateTB, targetFreeze, rateFreeze, durationFreeze)
};
struct SK_IceElementalTB_2 : BaseSkillData {
  float reduceSpeed = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, reduceSpeed, duration)
};
struct SK_IceElementalTB_3 : BaseSkillData {
  float hpTrigger = 0, rateFreezeOnAttacked = 0;
  int duration = 0, durationFreeze = 0;
  FIELDS_OF(BaseSkillData, hpTrigger, duration, rateFreezeOnAttacked, durationFreeze)
};
struct SI_IceElemental : SignatureItemData {
  float beforeActionDamageReduction = 0, speedUpPerFrozenEnemy = 0, defBuff = 0, rateFreezeOnAttacked = 0;

  StatsModifiers GetBeforeActionModifiers() const { return {{Stat::DAMAGE_REDUCTION_TB, beforeActionDamageReduction}}; }
  StatsModifiers GetFrozenModifiers(int frozenEnemies) const {
    return {{Stat::SPEED_PERCENT_TB, speedUpPerFrozenEnemy * float(frozenEnemies)}};
  }
  FIELDS_OF(SignatureItemData, beforeActionDamageReduction, speedUpPerFrozenEnemy, defBuff, rateFreezeOnAttacked)
};
RECORDS(IceElementalTB, SK_IceElementalTB_0, SK_IceElementalTB_2, SK_IceElementalTB_3, SI_IceElemental)

namespace {
class HeroIceElementalTB : public BaseHeroTB {
  static constexpr int kWaves = 5;
  static constexpr float kBetweenWaves = .15f, kFalling = .7f;

  KitSkillTB<SK_IceElementalTB_0> skillDataIceStorm{*this};
  KitSkillTB<SK_IceElementalTB_2> skillDataFreezeAttack{*this};
  KitSkillTB<SK_IceElementalTB_3> skillDataFreezeArmor{*this};
  SignatureTB<SI_IceElemental> signatureItemData{*this};
  // Both start false. FellTo works with the first; the second turns true at the end of his own
  // first turn, and nothing in this class sets it back.
  bool isTriggerFreezeArmor = false, isDoneAction = false;

  Routine BeginSkill() override {
    // The snow covers the time up to the release and the five waves after it, .75 s in all.
    FxFor(SecondsToRelease() + kWaves * kBetweenWaves, "effects/duel/snow", EnemyCentre());
    return Cast();
  }

  // The shards only show it: the damage comes when the last wave leaves the sky.
  Routine CastSkill() override {
    for (int wave = 1; wave <= kWaves; ++wave) {
      // Drop is not awaited, so the waves overlap: each falls for .7 s while a new one starts
      // every .15 s.
      Drop(skillTargets, kFalling, Fall::SLANTED);
      Later(kFalling, [this, targets = skillTargets] {
        for (const Ref<BaseUnitTB>& target : targets) Fx(figure->impactSkill, target->Feet());
        PlayImpact();
      });
      // The fifth wave starts at .6 s, so the damage comes .1 s before even the first shards land,
      // at .7 s.
      if (wave == kWaves) AttackAll(skillTargets, Ultimate({.damageMultiply = skillDataIceStorm->damageMultiply}));
      co_await Seconds(kBetweenWaves);
    }
    // The slowest are looked for only after the damage, and among the living, so that enemies
    // killed by the storm do not use up one of the targetFreeze places.
    const auto speed = [](const BaseUnitTB& enemy) { return enemy.stats.speedTB; };
    for (const Ref<BaseUnitTB>& slow : FirstBy(Alive(skillTargets), skillDataIceStorm->targetFreeze, speed))
      slow->TakeCCs(
          {Control(CrowdControlType::FREEZE, skillDataIceStorm->durationFreeze, skillDataIceStorm->rateFreeze)});
    ShakeCamera(CameraShakeType::Light);
    co_await CompleteSkill(.5f);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataFreezeAttack)
      attack.debuffs = {
          Change(Stat::SPEED_PERCENT_TB, -skillDataFreezeAttack->reduceSpeed, skillDataFreezeAttack->duration)};
    return attack;
  }

  void OnSurvivedHit(const ProcessedAttackDataTB& hit) override {
    if (!skillDataFreezeArmor) return;
    // The hit that sets off the armour only brings the buffs. Freezing is in the other branch, so
    // it can begin with the next hit at the earliest.
    if (FellTo(skillDataFreezeArmor->hpTrigger, isTriggerFreezeArmor)) {
      // The amount of the buff is the resistance he has at this moment: .3 brings another .3. At
      // zero there would be nothing to add.
      if (stats.ccResistanceTB > 0)
        TakeBuffs({Change(Stat::CC_RESISTANCE_TB, stats.ccResistanceTB, skillDataFreezeArmor->duration)});
      if (Perk(3))
        TakeBuffs({Change(Stat::DEF_PERCENT_TB, signatureItemData->defBuff, skillDataFreezeArmor->duration)});
    } else if (isTriggerFreezeArmor && hit.attacker && hit.IsBySkillOrAttack() && !IsDamageOverTime(hit.damageType)) {
      // The perk replaces the chance and does not add to it; how long the freeze lasts still comes
      // from the passive.
      const float rate = Perk(3) ? signatureItemData->rateFreezeOnAttacked : skillDataFreezeArmor->rateFreezeOnAttacked;
      hit.attacker->TakeCCs({Control(CrowdControlType::FREEZE, skillDataFreezeArmor->durationFreeze, rate)});
    }
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    // The flag has to be set before the reload, or his damage reduction would be counted once more
    // after his first turn is over.
    if (&actor == this) isDoneAction = true;
    ReloadStats();  // others may be frozen now
  }

  // The damage reduction holds only until he has had a turn. The speed follows the present number
  // of frozen enemies: .1 for each and 3 frozen give .3, and none frozen gives 0.
  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (Perk(1) && !isDoneAction) modifiers += signatureItemData->GetBeforeActionModifiers();
    if (Perk(2)) modifiers += signatureItemData->GetFrozenModifiers(FrozenEnemies());
  }
};
COMPONENT(HeroIceElementalTB)
}  // namespace
