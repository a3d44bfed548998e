// Bonuses as players read them.
#include <cmath>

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
  const float size = std::abs(bonus.value);
  return Format("{0} {1}{2}", GetStatName(bonus.type), bonus.value < 0 ? "-" : "+",
                IsInPoints(bonus.type) ? Format("{0:n0}", size) : ToStringRate(size));
}

std::string StatsUtils::GetText(const StatsModifiers& bonuses) {
  std::string text;
  for (const StatsModifier& bonus : bonuses) text += (text.empty() ? "" : "\n") + GetText(bonus);
  return text;
}
