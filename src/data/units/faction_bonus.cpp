/*
 * Counts a team's heroes by faction and turns the counts into modifiers. Each faction present adds
 * its share for the size of its group, and perHero may add more for every single hero; equal stats
 * are summed into one modifier.
 */
#include "data/units/faction_bonus.h"

#include "data/units/static_unit_data.h"
#include "data/units/team_data.h"

StatsModifiers FactionBonusDataTB::GetModifiers(const TeamDataTB& team) const {
  using enum StatsModifierType;
  OrderedMap<FactionType, int> heroes;
  for (const SlotDataTB& slot : team.slots)
    if (const HeroData* hero = GameData::staticData.units->GetHeroData(slot.heroData.id)) ++heroes[hero->factionType];

  OrderedMap<StatsModifierType, float> sums;
  for (const StatsModifierType type :
       {ATTACK_PERCENT_TB, MAX_HP_PERCENT_TB, DEF_BREAK_TB, BLOCK_TB, CRIT_RATE_TB, CC_RESISTANCE_TB})
    sums[type] = 0;  // players read them in this order
  for (const auto& [faction, count] : heroes) {
    // A count is at least 1 here, so the index can't fall below 0. Four heroes of one faction read
    // entry 3; more than six still read entry 5.
    const std::size_t same = std::min<std::size_t>(std::size_t(count), hpIncreaseSameFaction.size()) - 1;
    sums[MAX_HP_PERCENT_TB] += hpIncreaseSameFaction[same];
    sums[ATTACK_PERCENT_TB] += attackIncreaseSameFaction[same];
    if (const StatsModifier* each = perHero.Find(faction)) sums[each->type] += each->value * float(count);
  }

  StatsModifiers modifiers;
  for (const auto& [type, value] : sums)
    if (value > 0) modifiers.push_back({type, value});
  return modifiers;
}
