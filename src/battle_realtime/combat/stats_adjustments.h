// Stats that are higher or lower for a while. All buffs add up. Debuffs of one attacker add up too, but of several
// attackers only the strongest one's count. A unit's stats change when one lands and when the last of its kind has
// gone.
#pragma once
#include "battle_realtime/combat/timed_effects.h"

class StatsAdjustments : public TimedEffects<StatsAdjustmentData> {
protected:
  StatsAdjustments() : TimedEffects({.step = .5f, .lateOnesRenew = true}) {}

  float Take(const std::vector<StatsAdjustmentData>& input);
  void RemoveChosen(const StatsAdjustmentData& chosen);  // the oldest one of this attacker and value
  virtual std::optional<EffectBarType> IconOf(StatsModifierType type) const = 0;

  bool Lands(const StatsAdjustmentData& effect) const override;
  bool IsSame(const StatsAdjustmentData& one, const StatsAdjustmentData& other) const override;

private:
  void OnKindBegins(const StatsAdjustmentData& first) override { ShowIcon(first.Kind(), true); }
  void OnKindEnds(StatsModifierType type) override;
  void ShowIcon(StatsModifierType type, bool on);
};

class BuffController : public StatsAdjustments {
public:
  void TakeBuffs(const std::vector<StatsAdjustmentData>& input) { Take(input); }
  void RemoveChosenBuff(const StatsAdjustmentData& buff) { RemoveChosen(buff); }  // not used yet
  void RemainModifiers() const;  // adds to the unit's modifiers what the buffs give

private:
  std::optional<EffectBarType> IconOf(StatsModifierType type) const override;
  bool IsSame(const StatsAdjustmentData& one, const StatsAdjustmentData& other) const override;
};

class DebuffController : public StatsAdjustments {
public:
  float TakeDebuffs(const std::vector<StatsAdjustmentData>& input) { return Take(input); }  // damage added to the hit
  void RemoveChosenDebuff(const StatsAdjustmentData& debuff) { RemoveChosen(debuff); }
  void RemainModifiers() const;  // adds to the unit's modifiers what the debuffs take
  bool IsSlowMovement() const { return Has(StatsModifierType::MOVE_SPEED); }

private:
  std::optional<EffectBarType> IconOf(StatsModifierType type) const override;
};
