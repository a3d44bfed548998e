// Bonuses as players read them.
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/stats.h"

namespace {
bool IsInPoints(StatsModifierType type) {  // all others are shares
  switch (type) {
    case StatsModifierType::ATTACK:
    case StatsModifierType::MAX_HP:
    case StatsModifierType::DEF:
    case StatsModifierType::MAX_MP_BY_POINT:
    case StatsModifierType::REGEN_MP_BY_POINT:
    case StatsModifierType::ATTACK_TB:
    case StatsModifierType::MAX_HP_TB:
    case StatsModifierType::DEF_TB:
    case StatsModifierType::SPEED_TB:
    case StatsModifierType::ENERGY_GAIN_FROM_HIT: return true;
    default: return false;
  }
}
}  // namespace

std::string StatsUtils::GetText(const StatsModifier& bonus) {
  const std::string amount = IsInPoints(bonus.type) ? Format("{0:n0}", bonus.value) : ToStringRate(bonus.value);
  return Localize("{0} +{1} [a stat: Speed +15]", GetStatName(bonus.type), amount);
}

std::string StatsUtils::GetText(const StatsModifiers& bonuses) {
  std::string text;
  for (const StatsModifier& bonus : bonuses) text += (text.empty() ? "" : "\n") + GetText(bonus);
  return text;
}
