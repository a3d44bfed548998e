// Burns, poison and bleeding hurt a unit once a second: one hit for each kind, with the damage of all its stacks. The
// first second passes without a hit, so 3 s burn four times.
#pragma once
#include "battle_realtime/combat/timed_effects.h"

class DamageOverTimeController : public TimedEffects<DamageOverTimeData> {
public:
  DamageOverTimeController() : TimedEffects({.step = 1, .countsAtZero = true}) {}

  float TakeDots(const std::vector<DamageOverTimeData>& input);  // the damage that it adds to its hit

  bool IsBurning() const { return Has(DamageOverTimeType::BURN); }
  bool IsPoisoning() const { return Has(DamageOverTimeType::POISON); }
  bool IsBleeding() const { return Has(DamageOverTimeType::BLEED); }

private:
  Routine RunCounts() override;
  Routine Hurt(std::vector<ProcessedAttackData> hits);
  std::vector<ProcessedAttackData> GetHits() const;
  bool IsSame(const DamageOverTimeData& one, const DamageOverTimeData& other) const override;
};
