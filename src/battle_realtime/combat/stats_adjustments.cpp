#include "battle_realtime/combat/stats_adjustments.h"

float StatsAdjustments::Take(const std::vector<StatsAdjustmentData>& input) {
  if (unit.IsDead() || input.empty()) return 0;
  const float damage = Land(input);
  unit.ReloadStats();
  StartCounting();
  return damage;
}

void StatsAdjustments::RemoveChosen(const StatsAdjustmentData& chosen) {
  std::vector<StatsAdjustmentData>* effects = held.Find(chosen.Kind());
  if (!effects) return;
  const auto found = std::find_if(effects->begin(), effects->end(), [&](const StatsAdjustmentData& effect) {
    return StatsAdjustments::IsSame(effect, chosen);
  });
  if (found != effects->end()) effects->erase(found);
  unit.ReloadStats();
}

bool StatsAdjustments::Lands(const StatsAdjustmentData& effect) const {
  return effect.modifier.value != 0 && TimedEffects::Lands(effect);  // skills have levels that don't change a stat yet
}

bool StatsAdjustments::IsSame(const StatsAdjustmentData& one, const StatsAdjustmentData& other) const {
  return one.attacker == other.attacker && one.modifier.value == other.modifier.value;
}

void StatsAdjustments::OnKindEnds(StatsModifierType type) {
  ShowIcon(type, false);
  unit.ReloadStats();
}

void StatsAdjustments::ShowIcon(StatsModifierType type, bool on) {
  if (const std::optional<EffectBarType> icon = IconOf(type)) unit.ActiveStatusEffect(*icon, on);
}

// ---- buffs
bool BuffController::IsSame(const StatsAdjustmentData& one, const StatsAdjustmentData& other) const {
  return StatsAdjustments::IsSame(one, other) && one.maxStacks == other.maxStacks;
}

void BuffController::RemainModifiers() const {
  for (const auto& [type, buffs] : held)
    for (const StatsAdjustmentData& buff : buffs)
      if (buff.duration > 0) unit.AddModifier(buff.modifier);
}

std::optional<EffectBarType> BuffController::IconOf(StatsModifierType type) const {
  using enum StatsModifierType;
  switch (type) {
    case ATTACK:
    case ATTACK_PERCENT: return EffectBarType::BUFF_ATTACK;
    case CRIT_RATE: return EffectBarType::BUFF_CRIT;
    case DEF:
    case DEF_PERCENT: return EffectBarType::BUFF_DEFENSE;
    case MOVE_SPEED: return EffectBarType::BUFF_SPEED;
    default: return {};
  }
}

// ---- debuffs
void DebuffController::RemainModifiers() const {
  for (const auto& [type, debuffs] : held) {
    float strongest = 0;
    for (const StatsAdjustmentData& one : debuffs) {
      float sum = 0;  // of one attacker, whatever sign the values are written with
      for (const StatsAdjustmentData& other : debuffs)
        if (other.attacker == one.attacker) sum += std::abs(other.modifier.value);
      strongest = std::max(strongest, sum);
    }
    unit.AddModifier({type, -strongest});
  }
}

std::optional<EffectBarType> DebuffController::IconOf(StatsModifierType type) const {
  using enum StatsModifierType;
  switch (type) {
    case ATTACK:
    case ATTACK_PERCENT: return EffectBarType::DEBUFF_ATTACK;
    case DEF:
    case DEF_PERCENT: return EffectBarType::DEBUFF_DEFENSE;
    case MOVE_SPEED: return EffectBarType::DEBUFF_SPEED;
    default: return {};
  }
}
