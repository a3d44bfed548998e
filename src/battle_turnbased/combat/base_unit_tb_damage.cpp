// How an attack becomes damage, and what it does. Chance is asked in a fixed order: crit, then block.
#include "battle_turnbased/combat/base_unit_tb.h"
#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"

namespace {
constexpr Color kHitColor{1, 0, 0};

// One hit with those whom it is about. The factors are what the base damage is multiplied with.
struct Hit {
  const AttackDataTB& attack;
  const BaseUnitTB& attacker;
  const BaseUnitTB& victim;
  // Members are initialised in the order of their declaration, so attacker and victim must stay
  // above these two.
  const Stats& his = attacker.stats;
  const Stats& own = victim.stats;
  const bool isHpPercent = attack.damageType == DamageTypeTB::HP_PERCENT;  // most of the rules leave it as it is
  const bool isOverTime = IsDamageOverTime(attack.damageType);

  bool IsType(AttackTypeTB type) const { return attack.attackType == type; }

  float Base() const {
    // A share of the victim's maximum HP, but no more than the attacker's attack: .1 of 50000 HP
    // would be 5000, yet with an attack of 3000 it adds 3000.
    const float ofHp = std::clamp(his.maxHpDamageTB * own.maxHpTB, 0.f, his.attackTB);
    // This lies on the victim and is added whoever strikes. As part of the base it goes through
    // all the factors that follow.
    const float pending = victim.debuffController.InitialDamage() + victim.damageOverTimeController.InitialDamage() +
                          victim.ccController.InitialDamage();
    return attack.initialDamage + pending + his.attackTB * attack.damageMultiply + ofHp;
  }

  bool RollCrit() const {
    // Settled before the rules on attack type below, so with AlwaysCrit even a counter attack is
    // critical.
    if (attack.critType != AttackCritType::Critable) return attack.critType == AttackCritType::AlwaysCrit;
    if (IsType(AttackTypeTB::PASSIVE_SKILL) || IsType(AttackTypeTB::COUNTER_ATTACK)) return false;
    if (attack.damageType != DamageTypeTB::ATTACK_BASED) return false;
    // Resistance is taken off the rate itself: .5 against .2 leaves a chance of .3.
    return chance.Roll(std::clamp(his.critRateTB - own.critResistanceTB, 0.f, 1.f));
  }

  // A margin over the attacker's crit rate stops all his critical hits; others can only be blocked above it.
  bool RollBlock(bool isCrit) const {
    constexpr float kHelpOfFaction = .15f;
    if (IsType(AttackTypeTB::COUNTER_ATTACK) || isHpPercent || isOverTime) return false;
    const float accuracy = his.accuracyTB + (victim.IsWeakerThan(attacker.factionType) ? kHelpOfFaction : 0);
    const float margin = own.blockTB - accuracy;
    if (margin <= 0) return false;
    const bool isLucky = chance.Unit() <= margin;
    // With block .5 and accuracy .2 the margin is .3. Against a crit rate of .25 every critical
    // hit is blocked, and others in about 30% of cases. Against a crit rate of .4 critical hits
    // are blocked in about 30% of cases, and others not at all.
    return isCrit ? isLucky || margin >= his.critRateTB : isLucky && margin > his.critRateTB;
  }

  float PureDamage() const {
    constexpr float kShare = .7f;
    // A pure damage of .2 with attack 1000 and a multiplier of 2.5 gives .2 x 1000 x 2.5 x .7 =
    // 350.
    return isHpPercent ? 0 : his.pureDamageTB * his.attackTB * attack.damageMultiply * kShare;
  }

  float ByFaction() const { return victim.IsWeakerThan(attacker.factionType) ? 1.3f : 1; }

  float ByAccuracy() const {
    if (IsType(AttackTypeTB::PASSIVE_SKILL) || isHpPercent) return 1;
    // An accuracy of .5 gives 1.15; from 1.5 upwards it stays at 1.45.
    return 1 + std::min(.3f * his.accuracyTB, .45f);
  }

  float BySkillDamage() const {
    const bool isPlain = IsType(AttackTypeTB::NORMAL_ATTACK) || IsType(AttackTypeTB::COUNTER_ATTACK);
    return isPlain || isHpPercent ? 1 : 1 + his.skillDamageTB;
  }

  float ByStateOfVictim() const {
    const auto& harms = victim.damageOverTimeController;
    // The bonuses are summed before they multiply: .2 for frozen and .3 for burning make 1.5, not
    // 1.2 x 1.3. Only what the victim already carried counts, as TakeAttack hands out the effects
    // of this attack after its damage.
    float more = 0;
    if (victim.ccController.IsFreeze()) more += his.extraDamageToFrozenEnemyTB;
    if (victim.ccController.Has(CrowdControlType::PARALYZE)) more += his.extraDamageToParalyzedEnemyTB;
    if (harms.Has(DamageOverTimeType::BURN)) more += his.extraDamageToBurningEnemyTB;
    if (harms.Has(DamageOverTimeType::POISON)) more += his.extraDamageToPoisonedEnemyTB;
    if (harms.Has(DamageOverTimeType::BLEED)) more += his.extraDamageToBleedingEnemyTB;
    return 1 + more;
  }

  float ByHeroType() const {
    switch (victim.attributeType) {
      case AttributeType::STRENGTH: return 1 + his.extraDamageToStrengthTB;
      case AttributeType::AGILITY: return 1 + his.extraDamageToAgilityTB;
      case AttributeType::INTELLIGENCE: return 1 + his.extraDamageToIntelligenceTB;
      default: return 1;
    }
  }

  float ByDefense() const {
    if (isHpPercent || attack.ignoreDef) return 1;
    float defense = own.defenseTB * std::clamp(1 - his.defensePierceTB, 0.f, 1.f);
    if (his.skillIgnoreDefTB > 0 && IsType(AttackTypeTB::ACTIVE_SKILL) && !isOverTime) {
      // Works on what piercing has left: 1000 defense, pierced by .2 and then ignored by .5,
      // counts as 400.
      defense *= 1 - his.skillIgnoreDefTB;
      DebugCustom::LogFormat("{0} deal ultimate damage to {1} ignore {2} DEF", attacker.object.name, victim.object.name,
                             his.skillIgnoreDefTB);
    }
    return 1 - StatsUtils::GetDamageReduceByDefenseTB(defense, victim.battleData.level);
  }

  float ByCritReduction(bool isCrit) const {
    // Relies on the order of AttackTypeTB: whatever is added up to ACTIVE_SKILL falls under this
    // reduction, and under IsBySkillOrAttack too.
    const bool isReduced = isCrit && attack.attackType <= AttackTypeTB::ACTIVE_SKILL;
    return isReduced ? 1 - own.reduceCritDamageTakenTB : 1;
  }

  static float ByBlock(bool isBlocked, bool isCrit) {
    if (!isBlocked) return 1;
    return isCrit ? .7f : .56f;
  }

  float ByReduction() const {
    if (isHpPercent) return 1;
    constexpr float kHelpOfFaction = 1.25f;
    const bool isHelped = attacker.IsWeakerThan(victim.factionType);
    const float reduced = own.reduceDamageTakenTB * (isHelped ? kHelpOfFaction : 1);
    // The limit comes after the help of the faction, so .2 may become .25 but nothing gets past
    // the maximum. A negative reduction counts as 0 and does not raise the damage.
    return 1 - std::clamp(reduced, 0.f, StatsUtils::MAX_REDUCE_DAMAGE_TAKEN);
  }
};
}  // namespace

ProcessedAttackDataTB BaseUnitTB::ProcessAttackData(const AttackDataTB& attack) {
  // The attacker has to exist; TakeAttack checks that before it calls.
  const Hit hit{attack, *attack.attacker, *this};
  ProcessedAttackDataTB result{{attack.attackType, attack.damageType, 1}, attack.attacker, *this};
  float damage = hit.Base();
  if (damage <= 0) return result;  // 1, neither critical nor blocked

  result.isCrit = hit.RollCrit();
  // A critDamageTB of .5 means 2.5 times the damage, and 0 still doubles it.
  if (result.isCrit) damage *= hit.his.critDamageTB + 2;
  // Has to follow the crit, whose outcome decides which rule of blocking applies.
  result.isBlocked = hit.RollBlock(result.isCrit);
  damage *= hit.ByFaction() * hit.ByAccuracy() * hit.BySkillDamage() * hit.ByStateOfVictim() * hit.ByHeroType();
  damage *= hit.ByDefense() * hit.ByCritReduction(result.isCrit) * Hit::ByBlock(result.isBlocked, result.isCrit);
  if (hit.isOverTime) damage *= 1 - stats.reduceDamageOverTimeTB;
  damage *= hit.ByReduction() * (1 + hit.his.amplifyDamageDealtTB) * (1 + stats.amplifyDamageTakenTB);
  // The first two are added after all factors, so defense and block don't lower them, and a
  // critical hit doesn't raise them.
  result.damage = attack.extraDamage + hit.PureDamage() + damage;
  return result;
}

float BaseUnitTB::TakeAttack(const AttackDataTB& attack) {
  if (IsDead()) return 0;
  // Without an attacker there is no damage, but the effects below are still handed over. They come
  // after the damage, and if that has killed the unit, each of the three calls returns without
  // doing anything.
  const float damage = attack.attacker ? TakeDamage(ProcessAttackData(attack), true) : 0;
  TakeDebuffs(attack.debuffs);
  TakeDOTs(attack.damageOverTime);
  TakeCCs(attack.crowdControl);
  return damage;
}

float BaseUnitTB::TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) {
  if (IsDead()) return 0;
  // All units hear of the hit in there and may strike or kill this one, so hp and hasDied are
  // looked at afresh afterwards.
  const float taken = CalculateDamageTaken(hit, isShown);
  if (hp > 0)
    figure->PlayAnimationTakeHit(IsDamageOverTime(hit.damageType) ? 0 : taken / stats.maxHpTB);
  else if (!hasDied && !CheatsDeath())  // who heard of the hit may have struck the last blow
    Kill(hit);
  return taken;
}

// Shields take what they can; the rest costs HP.
float BaseUnitTB::CalculateDamageTaken(const ProcessedAttackDataTB& hit, bool isShown) {
  const float shield = effectOverTimeController.GetValueShield();
  // The copy holds what gets past the shield, for HP, listeners and text. The shield itself and
  // the energy go by the full hit. With a shield of 300, a hit of 500 costs 200 HP and uses the
  // shield up.
  ProcessedAttackDataTB taken = hit;
  taken.damage = std::max(hit.damage - shield, 0.f);
  // A hit that the shield takes whole is neither announced nor shown.
  if (taken.damage > 0 || shield <= 0) {
    hp -= taken.damage;
    mode->OnHeroTakeDamage(taken);
    if (isShown) figure->ShowTextDamage(taken);
  }
  if (shield > 0) effectOverTimeController.ReduceValueShield(hit.damage);
  // Before TakeDamage looks at hp, or the tick would go on to Kill. hasDied is asked because a
  // listener may have killed the unit meanwhile, and that must not bring it back to 1 HP.
  if (IsDamageOverTime(hit.damageType) && hp <= 0 && !hasDied) hp = 1;  // nobody dies of a burn
  AdjustEnergyByBeingHit(hit);
  figure->FlashColor(kHitColor);
  // Not limited to the HP that were there: 500 against a unit with 200 HP returns 500.
  return taken.damage;
}

// ---- energy. Who waits with all of it strikes harder in the end.
void BaseUnitTB::ReceiveEnergy(int value) { energy = std::clamp(energy + value, 0, kFullEnergy); }
void BaseUnitTB::LoseEnergy(int value) { energy = std::clamp(energy - value, 0, kFullEnergy); }

void BaseUnitTB::AdjustEnergyByNormalAttack() {
  constexpr int kForAttack = 50;
  constexpr float kForSilence = .5f;
  // Only who is both full and silenced goes on to the bonus below.
  if (energy < kFullEnergy || !ccController.IsSilent()) return ReceiveEnergy(kForAttack);
  stackIncreaseSkillDamage += kForSilence;
  // The bonus reaches the stats through LoadPermanentModifiers, so it takes a reload to count.
  ReloadStats();
}

void BaseUnitTB::AdjustEnergyByBeingHit(const ProcessedAttackDataTB& hit) {
  constexpr int kForHit = 10;
  constexpr float kForWaiting = .1f;
  if (!hit.IsBySkillOrAttack() || IsDamageOverTime(hit.damageType)) return;
  const int times = hit.isCrit ? 2 : 1;
  // With an energyGainWhenHit of 5, a plain hit gives 15 and a critical one 30.
  if (energy < kFullEnergy) return ReceiveEnergy((int(std::nearbyint(stats.energyGainWhenHit)) + kForHit) * times);
  if (hit.attackType != AttackTypeTB::NORMAL_ATTACK) return;
  stackIncreaseSkillDamage += kForWaiting * float(times);
  ReloadStats();
}

void BaseUnitTB::GetHeal(float value) {
  if (IsDead() || stats.ignoreHealTB > 0) return;
  // A healReceivedTB of -.4 turns 1000 into 600. Below -1 the factor stays at 0, so healing can't
  // cost HP.
  hp = std::min(hp + std::max(0.f, 1 + stats.healReceivedTB) * value, stats.maxHpTB);
  const Ref<EffectController> effects = EffectController::Instance();
  effects->SpawnFx("effects/heal", object);
  effects->ShowTextHeal(TextPlace() - Vec2{0, .4f}, value);  // clear of the numbers of hits
  PostEvent(EventID::HeroReceiveHeal, battleId);
}
