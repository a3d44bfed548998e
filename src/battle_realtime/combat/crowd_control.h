// What stops or pushes a unit for a while. A kind lasts as long as its longest effect; the unit reacts when it begins
// and when it ends (BaseUnit::ProcessCrowdControl, RemoveCrowdControl).
#pragma once
#include "battle_realtime/combat/timed_effects.h"

class CrowdControlController : public TimedEffects<CrowdControlData> {
public:
  CrowdControlController() : TimedEffects({.step = .1f}) {}

  float TakeCC(const std::vector<CrowdControlData>& input);  // the damage that it adds to its hit

  bool IsStun() const { return Has(CrowdControlType::STUN); }
  bool IsFreeze() const { return Has(CrowdControlType::FREEZE); }
  bool IsParalyze() const { return Has(CrowdControlType::PARALYZE); }
  bool IsRooted() const { return Has(CrowdControlType::ROOTED); }
  bool IsDisableAction() const { return IsStun() || IsFreeze() || IsParalyze() || IsRooted(); }

  // What shows a kind over the unit, as stars do for a stun. It hides when the kind ends.
  OrderedMap<CrowdControlType, Ref<BaseEffect>> remainingEffectInstances;

  void Reset() override;

private:
  void OnKindBegins(const CrowdControlData& first) override;
  void OnKindEnds(CrowdControlType type) override;
};
