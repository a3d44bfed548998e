/*
 * Answers which faction beats which and words it for the player. The table stores only one
 * direction, beats; the opposite one is found by searching for the faction that names this one.
 */
#include "data/units/factions.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"

bool FactionData::IsWeakerThan(FactionType attacker) const {
  // An attacker without a row in the table, such as one of no faction, is never stronger.
  const FactionData* other = GameData::staticData.factions->Find(attacker);
  return other && other->beats == type;
}

const FactionData& FactionData::GetFactionWeakerThanMe() const {
  return *GameData::staticData.factions->GetData(beats);
}

const FactionData& FactionData::GetFactionStrongerThanMe() const {
  for (const FactionData& faction : *GameData::staticData.factions)
    if (faction.beats == type) return faction;
  // Each described faction must be beaten by some other, or GetDescription ends with this
  // exception too.
  throw std::runtime_error("no faction beats " + factionName);
}

std::string FactionData::GetDescription() const {
  const FactionData &weaker = GetFactionWeakerThanMe(), &stronger = GetFactionStrongerThanMe();
  // Both references point into the same table, so equal addresses mean the same faction. That is
  // so for two factions that beat each other, and one name then serves for both halves of the
  // sentence.
  if (&weaker == &stronger)
    return Localize(
        "This a <color=#{0}>{1}</color> unit, they deal more damage to and also receive more damage from "
        "<color=#{2}>{3}</color> units",
        TextColor(), Localize(factionName), weaker.TextColor(), Localize(weaker.factionName));
  return Localize(
      "This a <color=#{0}>{1}</color> unit, they deal more damage to <color=#{2}>{3}</color> and receive more damage "
      "from <color=#{4}>{5}</color> units",
      TextColor(), Localize(factionName), weaker.TextColor(), Localize(weaker.factionName), stronger.TextColor(),
      Localize(stronger.factionName));
}

std::string FactionData::Icon() const { return Format("ui/faction?color={0}&g={1}", color, glyph); }

std::string AttributeData::GetDescription() const { return Localize(description); }
