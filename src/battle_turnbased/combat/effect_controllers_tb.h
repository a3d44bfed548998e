// What a unit of a turn-based battle carries: stuns and the like, burns, shields and healing, buffs and debuffs.
//   if (victim.ccController.IsFreeze()) ...
//   if (enemy->damageOverTimeController.Has(DamageOverTimeType::BURN)) ...
//   victim.debuffController.Held().size()      how many of its stats are lowered
// They are given through the unit: unit.TakeBuffs(...), TakeCCs(...), TakeDOTs(...).
#pragma once
#include "battle_turnbased/combat/turn_effects.h"

struct IconStatusTB {  // over a unit: what acts on it, and how often
  IconStatusTypeTB type;
  int stacks = 1;
  bool operator==(const IconStatusTB&) const = default;
};

class CrowdControlControllerTB : public TurnEffects<CrowdControlDataTB> {
public:
  explicit CrowdControlControllerTB(BaseUnitTB& unit) : TurnEffects(unit) {}
  void TakeCC(const std::vector<CrowdControlDataTB>& input) { Land(input); }

  static bool IsHardCC(CrowdControlType type);
  bool IsDisableAction() const;  // misses its turns
  bool IsFreeze() const { return Has(CrowdControlType::FREEZE); }
  bool IsSilent() const { return Has(CrowdControlType::SILENT); }

private:
  bool Lands(const CrowdControlDataTB& effect) const override;
  EffectLook LookOf(CrowdControlType type) const override;
  void OnKindBegins(const CrowdControlDataTB& first) override;
};

class DamageOverTimeControllerTB : public TurnEffects<DamageOverTimeDataTB> {
public:
  explicit DamageOverTimeControllerTB(BaseUnitTB& unit) : TurnEffects(unit) {}
  void TakeDots(const std::vector<DamageOverTimeDataTB>& input) { LandAnew(input); }

  // One for each attacker and kind of attack, with all of his stacks together.
  std::vector<AttackDataTB> GetHits() const;
  IconStatusTypeTB GetIconStatus(DamageOverTimeType type) const;

private:
  bool IsAlike(const DamageOverTimeDataTB& one, const DamageOverTimeDataTB& other) const override;
  EffectLook LookOf(DamageOverTimeType type) const override;
};

class EffectOverTimeControllerTB : public TurnEffects<EffectOverTimeDataTB> {
public:
  explicit EffectOverTimeControllerTB(BaseUnitTB& unit) : TurnEffects(unit) {}
  void TakeEffects(const std::vector<EffectOverTimeDataTB>& input) { Land(input); }

  float GetValue(EffectOverTimeType type) const;             // of all its stacks together
  float GetValueShield() const;                              // of all shields
  void ReduceValueShield(float damage);                      // the newest of a kind breaks first
  float ReduceValue(EffectOverTimeType type, float amount);  // what is left of the amount
  IconStatusTypeTB GetIconStatus(EffectOverTimeType type) const;

private:
  bool Lands(const EffectOverTimeDataTB& effect) const override;
  bool IsAlike(const EffectOverTimeDataTB& one, const EffectOverTimeDataTB& other) const override;
  EffectLook LookOf(EffectOverTimeType type) const override;
  void OnKindEnds(EffectOverTimeType type) override;
};

// Buffs and debuffs.
class StatsAdjustmentsTB : public TurnEffects<StatsAdjustmentDataTB> {
public:
  void RemainModifiers() const;  // hands them to the unit, whose stats are being reloaded
  IconStatusTypeTB GetIconStatus(StatsModifierType type) const;
  const bool isBuff;

protected:
  StatsAdjustmentsTB(BaseUnitTB& unit, bool isBuff) : TurnEffects(unit), isBuff(isBuff) {}
  bool Lands(const StatsAdjustmentDataTB& effect) const override;

private:
  void OnKindBegins(const StatsAdjustmentDataTB& first) override;
  bool IsAlike(const StatsAdjustmentDataTB& one, const StatsAdjustmentDataTB& other) const override;
};

class BuffControllerTB : public StatsAdjustmentsTB {
public:
  explicit BuffControllerTB(BaseUnitTB& unit) : StatsAdjustmentsTB(unit, true) {}
  void TakeBuffs(const std::vector<StatsAdjustmentDataTB>& input) { Land(input); }
};

class DebuffControllerTB : public StatsAdjustmentsTB {
public:
  explicit DebuffControllerTB(BaseUnitTB& unit) : StatsAdjustmentsTB(unit, false) {}
  void TakeDebuffs(const std::vector<StatsAdjustmentDataTB>& input) { LandAnew(input); }

private:
  bool Lands(const StatsAdjustmentDataTB& effect) const override;
};
