#include "data/units/factions.h"

#include "core/localize_manager.h"
#include "data/game_data.h"

bool FactionData::IsWeakerThan(FactionType attacker) const {
  const FactionData* other = GameData::staticData.factions->Find(attacker);
  return other && other->beats == type;
}

const FactionData& FactionData::GetFactionWeakerThanMe() const {
  return *GameData::staticData.factions->GetData(beats);
}

const FactionData& FactionData::GetFactionStrongerThanMe() const {
  for (const FactionData& faction : *GameData::staticData.factions)
    if (faction.beats == type) return faction;
  throw std::runtime_error("no faction beats " + factionName);
}

std::string FactionData::GetDescription() const {
  const auto colored = [](const FactionData& faction) {
    return Format("<color={0}>{1}</color>", faction.color, Localize(faction.factionName));
  };
  const FactionData &weaker = GetFactionWeakerThanMe(), &stronger = GetFactionStrongerThanMe();
  if (&weaker == &stronger)
    return Format(Localize("{0} units deal more damage to {1} units, and also take more from them"), colored(*this),
                  colored(weaker));
  return Format(Localize("{0} units deal more damage to {1} units and take more from {2} units"), colored(*this),
                colored(weaker), colored(stronger));
}

std::string FactionData::Icon() const { return Format("ui/faction?color={0}&g={1}", color, glyph); }

std::string AttributeData::GetDescription() const { return Localize(description); }
