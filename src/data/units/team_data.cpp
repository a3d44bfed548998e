/*
 * Turns a line-up into the modifiers its units share, and those into one number for its power. In
 * real time these come from talents and from the factions of the turret and heroes; in turn-based
 * battles from otherModifiers and, with enough slots, the faction table. Each unit then computes
 * its own stats with them.
 */
#include "data/units/team_data.h"

#include "core/ids/heroes.h"
#include "core/unit_rules.h"
#include "data/game_data.h"
#include "data/talents/talent_data.h"
#include "data/units/faction_bonus.h"
#include "data/units/static_unit_data.h"

std::vector<FactionType> TeamData::GetFactions() const {
  const StaticUnitData& units = *GameData::staticData.units;
  std::vector<FactionType> factions;
  if (const TurretData* data = turret ? units.GetTurretData(turret->id) : nullptr)
    factions.push_back(data->factionType);
  for (const auto& [slot, hero] : heroes)
    if (const HeroData* data = units.GetHeroData(hero.id)) factions.push_back(data->factionType);
  // Counts in a copy, since the sort moves the elements of the original meanwhile. The negated
  // count brings the most frequent faction to the front, and the faction itself breaks ties, which
  // keeps equal ones together: A, B, B becomes B, B, A.
  std::ranges::sort(factions, {}, [all = factions](FactionType faction) {
    return std::pair(-std::ranges::count(all, faction), faction);
  });
  return factions;
}

FactionBonusType TeamData::GetFactionBonus() const {
  // Without a turret there is no bonus, however well the heroes match. The :: is needed to reach
  // the free function instead of this method.
  return turret ? ::GetFactionBonus(GetFactions()) : FactionBonusType::NONE;
}

StatsModifiers TeamData::GetModifiers() const {
  StatsModifiers modifiers = TalentUtils::GetModifierForAlly(talents);
  const FactionBonus bonus = ValuesOf(GetFactionBonus());
  if (bonus.increaseAttack > 0) modifiers.push_back({StatsModifierType::ATTACK_PERCENT, bonus.increaseAttack});
  if (bonus.increaseFireRate > 0) modifiers.push_back({StatsModifierType::ATTACK_SPEED, bonus.increaseFireRate});
  return modifiers;
}

StatsModifiers TeamData::GetCastleModifiers() const { return TalentUtils::GetModifierForCastle(talents); }

float TeamData::GetBattlePower() const {
  const StatsModifiers modifiers = GetModifiers();
  float power = turret ? turret->GetStats(modifiers).GetCombatPower(false) : 0;
  for (const auto& [slot, hero] : heroes) power += hero.GetStats(modifiers, false).GetCombatPower(false);
  // Rounds the sum and not each unit: 10.4 and 10.4 make 21, not 20.
  return std::nearbyint(power);
}

float SlotDataTB::GetCombatPower(const StatsModifiers& ofTeam) const {
  return heroData.id == HeroID::NONE ? 0 : heroData.GetStats(ofTeam, true).GetCombatPower(true);
}

StatsModifiers TeamDataTB::GetModifiers() const {
  StatsModifiers modifiers = otherModifiers;
  if (int(slots.size()) >= kPlaces) modifiers += GameData::staticData.factionBonusTB->GetModifiers(*this);
  return modifiers;
}

float TeamDataTB::GetBattlePower() const {
  const StatsModifiers modifiers = GetModifiers();
  float power = 0;
  for (const SlotDataTB& slot : slots) power += slot.GetCombatPower(modifiers);
  return std::nearbyint(power);
}
