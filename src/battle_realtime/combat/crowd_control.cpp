#include "battle_realtime/combat/crowd_control.h"

namespace {
void HideEffect(const Ref<BaseEffect>& effect) {
  if (effect) effect->object.Hide();
}
}  // namespace

float CrowdControlController::TakeCC(const std::vector<CrowdControlData>& input) {
  if (unit.IsDead() || unit.stats.immuneEffects > 0) return 0;
  const float damage = Land(input);
  StartCounting();
  return damage;
}

void CrowdControlController::OnKindBegins(const CrowdControlData& first) {
  unit.ProcessCrowdControl(first.type, first.value);
}

void CrowdControlController::OnKindEnds(CrowdControlType type) {
  unit.RemoveCrowdControl(type);
  if (const Ref<BaseEffect>* effect = remainingEffectInstances.Find(type)) HideEffect(*effect);
  remainingEffectInstances.Remove(type);
}

void CrowdControlController::Reset() {
  TimedEffects::Reset();
  for (const auto& [type, effect] : remainingEffectInstances) HideEffect(effect);
  remainingEffectInstances.clear();
}
