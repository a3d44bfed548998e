// Factions, each of which beats another one, and the attributes of heroes and turrets.
#pragma once
#include "core/ids/units.h"
#include "core/shown_numbers.h"
#include "data/static_table.h"

struct FactionData {
  // An attacker of a faction that beats this one does more damage to it.
  bool IsWeakerThan(FactionType attacker) const;
  const FactionData& GetFactionWeakerThanMe() const;
  const FactionData& GetFactionStrongerThanMe() const;
  std::string GetDescription() const;
  std::string Icon() const;
  std::string TextColor() const { return GetColorHexCode(color + "+35"); }  // lighter: panels are dark, and violet

  FactionType type = FactionType::NONE;
  std::string factionName;  // English
  std::string color;        // the palette's
  std::string glyph;
  FactionType beats = FactionType::NONE;

  FIELDS(type, factionName, color, glyph, beats)
};

struct StaticFactionData : StaticTable<FactionData, &FactionData::type> {
  StaticFactionData() : StaticTable("tables/factions") {}
};

struct AttributeData {
  std::string GetDescription() const;

  AttributeType type = AttributeType::NONE;
  std::string displayName, description;  // English
  std::string icon;                      // a sprite

  FIELDS(type, displayName, description, icon)
};

struct StaticAttributeData : StaticTable<AttributeData, &AttributeData::type> {
  StaticAttributeData() : StaticTable("tables/attributes") {}
};
