// How an attack becomes damage. Chance is asked in a fixed order: debuffs, damage over time, crowd control, crit, pure
// damage.
#include "battle_realtime/combat/base_unit.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/damage_over_time.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/modes/dynamic_value.h"

namespace {
constexpr Color kHitColor{1, 0, 0};
}  // namespace

bool BaseUnit::RollCrit(const AttackData& attack) {
  if (attack.critType == AttackCritType::Critable) return chance.Roll(attack.attacker->stats.critRate);
  return attack.critType == AttackCritType::AlwaysCrit;
}

AttackData BaseUnit::GetNormalAttackData(float damageMultiply) {
  return {.attacker = *this,
          .type = DamageType::NORMAL_ATTACK,
          .damageMultiply = damageMultiply,
          .critType = AttackCritType::Critable};
}

void BaseUnit::TakeAttack(const AttackData& attack) {
  if (IsDead() || !IsInBattleField()) return;
  TakeDamage(ProcessAttackData(attack), true);
}

ProcessedAttackData BaseUnit::ProcessAttackData(const AttackData& attack) {
  const Stats& attacker = attack.attacker->stats;
  float damage = attack.initialDamage;
  damage += debuffController->TakeDebuffs(attack.listStatsAdjustmentData);
  damage += dotController->TakeDots(attack.listDamageOverTimeData);
  damage += ccController->TakeCC(attack.listCrowdControlData);
  damage += attacker.attack * attack.damageMultiply;

  const bool isCrit = RollCrit(attack);
  if (isCrit) damage *= CritFactor(attacker);
  const bool isIgnoreDefense = attack.isPureDamage || chance.Roll(attacker.pureDamage);
  if (!isIgnoreDefense) damage = AdjustDamageByDefense(damage, attacker.defensePierce);
  damage = AdjustDamageByEnemyType(damage, attacker);
  damage = AdjustDamageByCC(damage, attacker);
  damage = AdjustDamageByReduceTakenDamage(damage);
  damage *= std::abs(stats.amplifyDamageTaken) + 1;
  return {{attack.type, damage, isCrit, isIgnoreDefense}, attack.attacker, *this};
}

float BaseUnit::AdjustDamageByDefense(float damage, float defensePierce) const {
  return damage * (1 - StatsUtils::GetDamageReducedByDefense((1 - defensePierce) * stats.defense, level));
}

float BaseUnit::AdjustDamageByCC(float damage, const Stats& attacker) const {
  float bonus = 0;
  if (ccController->IsFreeze()) bonus += attacker.extraDamageToFrozenEnemy;
  if (ccController->IsParalyze()) bonus += attacker.extraDamageToParalyzedEnemy;
  if (dotController->IsBurning()) bonus += attacker.extraDamageToBurningEnemy;
  if (dotController->IsBleeding()) bonus += attacker.extraDamageToBleedingEnemy;
  if (dotController->IsPoisoning()) bonus += attacker.extraDamageToPoisonEnemy;
  return damage * (1 + bonus);
}

void BaseUnit::TakeDirectDamage(BaseUnit& attacker, const DirectDamage& direct) {
  if (IsDead() || !IsInBattleField()) return;
  const float damage = AdjustDamageByReduceTakenDamage(AdjustDamageByDefense(direct.damage, 0));
  TakeDamage({{DamageType::UNKNOWN, damage, direct.isCrit, direct.isIgnoreDefense}, attacker, *this},
             direct.isShowDamage);
}

void BaseUnit::TakeDamageOverTime(const ProcessedAttackData& tick) {
  ProcessedAttackData hit = tick;
  if (!hit.isIgnoreDefense) hit.damage = AdjustDamageByDefense(hit.damage, 0);
  hit.damage = AdjustDamageByReduceTakenDamage(hit.damage);
  TakeDamage(hit, true);
}

void BaseUnit::TakeDamage(const ProcessedAttackData& hit, bool isShowDamage) {
  if (isImmortal || IsDead()) return;
  hp -= hit.damage;
  UpdateHpUI();
  if (hp <= 0) {
    Die();
    PostEvent(EventID::EnemyDieByAttacker, hit);
  }
  if (hit.damage > 0) {
    if (hit.isCrit) ShowEffectTakeCrit();
    if (isShowDamage) ShowTextDamage(hit);
    if (DynamicValue::Instance().curGameMode != GameMode::IDLE) PostEvent(EventID::EnemyTakeDamage, hit);
  }
  FlashColor(kHitColor);
  PlayAnimationTakeHit();
}

// ---- crowd control
void BaseUnit::ProcessCrowdControl(CrowdControlType type, float value) {
  switch (type) {
    case CrowdControlType::KNOCKBACK: return KnockBack(value, 0);
    case CrowdControlType::STUN: return Stun();
    case CrowdControlType::FREEZE: return Freeze();
    case CrowdControlType::PARALYZE: return Paralyze();
    default: return;
  }
}

void BaseUnit::RemoveCrowdControl(CrowdControlType type) {
  if (type == CrowdControlType::FREEZE) {
    if (clips) clips->Hold(isPauseAction || !Enabled());
    ShowFrozen(false);
  } else if (type == CrowdControlType::STUN || type == CrowdControlType::PARALYZE) {
    if (ccController->IsStun() && ccController->IsParalyze()) return;  // the other one still holds it
    if (currentState == UnitState::MOVE) BeginMove();
    if (currentState == UnitState::ATTACK) {
      isPlayingAnimationAttack = false;
      BeginAttack();
    }
    PauseAnimation(isPauseAction || !Enabled());
  }
}

void BaseUnit::Freeze() {
  PlaySfx(AudioTag::SFX_FREEZE);
  PauseAnimation(true);
  ShowFrozen(true);
}
