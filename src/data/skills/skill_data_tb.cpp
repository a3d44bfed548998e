/*
 * Builds the text of a passive skill from its modifiers, one line for each: speed as a number cut
 * to whole points, the others as rates, stun immunity by its name alone.
 */
#include "data/skills/skill_data_tb.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"

RECORDS(SkillsTB, UltimateTB, StatPassiveTB)

std::string StatPassiveTB::GetDescription() const {
  std::string lines;
  for (const auto& [type, value] : modifiers) {
    const std::string name = StatsUtils::GetStatName(type);
    const std::string amount =
        type == StatsModifierType::SPEED_TB ? Format("{0}", int(value)) : ToStringRate(value, ColorText::WHITE);
    if (!lines.empty()) lines += "\n";
    lines +=
        type == StatsModifierType::IMMUNITY_STUN_TB ? name : Localize("+{0} {1} [a stat: +15 Speed]", amount, name);
  }
  return lines;
}
