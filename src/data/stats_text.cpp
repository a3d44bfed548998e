// Bonuses as players read them.
#include <cmath>

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/stats.h"
#include "engine/base/utf8.h"

namespace {
// Picks the format in Amount. A new type in points has to be listed here, or it would be shown as
// a rate.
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

// The sign is written apart from the size, so 0 and gains get a plus.
std::string Amount(StatsModifierType type, float value) {
  const float size = std::abs(value);
  return (value < 0 ? "-" : "+") + (IsInPoints(type) ? Format("{0:n0}", size) : ToStringRate(size));
}
}  // namespace

std::string StatsUtils::GetText(const StatsModifier& bonus) {
  return GetStatName(bonus.type) + " " + Amount(bonus.type, bonus.value);
}

// Compared with itself a list has no gains, so only the plain lines remain.
std::string StatsUtils::GetText(const StatsModifiers& bonuses) { return GetText(bonuses, bonuses); }

std::string StatsUtils::GetText(const StatsModifiers& now, const StatsModifiers& next) {
  std::string text;
  for (std::size_t i = 0; i < now.size(); ++i) {
    text += (text.empty() ? "" : "\n") + GetText(now[i]);
    // Entries are paired by their place, not their type, so both lists need the same order. A
    // shorter "next" throws; its surplus entries are ignored.
    const float gain = next.at(i).value - now[i].value;
    if (gain != 0) text += Format(" <color=green>{0}</color>", Amount(now[i].type, gain));
  }
  return text;
}

std::string StatsUtils::InOnePiece(std::string bonus) {
  constexpr int kShort = 28;  // characters
  constexpr char kHardBlank[] = "\u00a0";
  if (CountCharacters(bonus) > kShort) return bonus;
  // The last blank, before the figure, stays breakable. A hard blank is one byte longer than a
  // plain one, so each replacement moves "last" by 3 - 2 = 1.
  for (std::size_t last = bonus.rfind(' '), at; (at = bonus.find(' ')) < last; last += sizeof(kHardBlank) - 2)
    bonus.replace(at, 1, kHardBlank);
  return bonus;
}
