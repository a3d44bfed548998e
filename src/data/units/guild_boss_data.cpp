/*
 * Finds the ultimate by the faction's distance from FIRE, which takes entry 0; a faction outside
 * the list makes at() throw.
 */
#include "data/units/guild_boss_data.h"

#include "data/skills/skill_data_tb.h"

const UltimateTB& GuildBossData::GetUltimate(FactionType faction) const {
  return dynamic_cast<const UltimateTB&>(turnBasedSkills.at(std::size_t(int(faction) - int(FactionType::FIRE))).At(1));
}
