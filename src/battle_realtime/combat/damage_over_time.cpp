#include "battle_realtime/combat/damage_over_time.h"

namespace {
constexpr float kSecondsBetweenKinds = .15f;  // so that their numbers don't cover each other

DamageType DamageTypeOf(DamageOverTimeType type) {
  switch (type) {
    case DamageOverTimeType::BURN: return DamageType::BURN;
    case DamageOverTimeType::POISON: return DamageType::POISON;
    case DamageOverTimeType::BLEED: return DamageType::BLEED;
  }
  return DamageType::UNKNOWN;
}
}  // namespace

float DamageOverTimeController::TakeDots(const std::vector<DamageOverTimeData>& input) {
  if (unit.IsDead()) return 0;
  const float damage = Land(input);
  StartCounting();
  return damage;
}

bool DamageOverTimeController::IsSame(const DamageOverTimeData& one, const DamageOverTimeData& other) const {
  return one.attacker == other.attacker && one.damage == other.damage;
}

Routine DamageOverTimeController::RunCounts() {
  while (!held.empty()) {
    co_await Seconds(rules.step);
    std::vector<ProcessedAttackData> hits = GetHits();
    for (const DamageOverTimeType type : Count()) held.Remove(type);
    Start(Hurt(std::move(hits)));
  }
  isCounting = false;
}

std::vector<ProcessedAttackData> DamageOverTimeController::GetHits() const {
  std::vector<ProcessedAttackData> hits;
  for (const auto& [type, effects] : held) {
    float damage = 0;
    for (const DamageOverTimeData& effect : effects) damage += effect.damage;
    hits.push_back({{.type = DamageTypeOf(type), .damage = damage}, effects.front().attacker, unit});
  }
  return hits;
}

Routine DamageOverTimeController::Hurt(std::vector<ProcessedAttackData> hits) {
  for (; !hits.empty(); hits.pop_back()) {  // the youngest kind hurts first
    unit.TakeDamageOverTime(hits.back());
    co_await Seconds(kSecondsBetweenKinds);
  }
}
