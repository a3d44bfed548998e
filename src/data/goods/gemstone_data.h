// Gemstones: set into the slots of heroes and turrets, each adds to one stat. The kind decides which, the level how
// much. The 30 stones are made from the kinds and levels of content/tables/gemstones.json.
//   GameData::staticData.gemstones->GetData(GemstoneID::RUBY_LEVEL_3)->GetTitle()       "Ruby Level 3"
#pragma once
#include "core/ids/gemstones.h"
#include "data/stats.h"

struct GemstoneTypeData {
  GemstoneType type = GemstoneType::AMETHYST;
  std::string displayName;  // English
  std::string color;        // of its title and cell
  StatsModifierType bonusStats = StatsModifierType::NONE;
  std::array<float, 5> bonusValues{};  // by level
  StatsModifierType bonusStatsTB = StatsModifierType::NONE;
  std::array<float, 5> bonusValuesTB{};
  FIELDS(type, displayName, color, bonusStats, bonusValues, bonusStatsTB, bonusValuesTB)
};

struct GemstoneLevelData {
  int levelRequire = 0;            // of the unit that wears it
  int goldCombineToNextLevel = 0;  // for three stones
  FIELDS(levelRequire, goldCombineToNextLevel)
};

struct GemstoneData {
  StatsModifiers GetModifiers(bool isTurnBased) const;

  // In the player's language.
  std::string GetTitle() const;
  std::string GetDescription(bool isTurnBased) const;
  std::string GetDescriptionAllModes() const;  // turn-based battles only once the player knows them
  std::string Icon() const;                    // the sprite's name

  GemstoneID id{};
  int level = 1;  // to 5
  const GemstoneTypeData* typeData = nullptr;
  const GemstoneLevelData* levelData = nullptr;
};

struct StaticGemstoneData {
  StaticGemstoneData();
  StaticGemstoneData(const StaticGemstoneData&) = delete;  // the stones point to their kinds

  const GemstoneData* GetData(GemstoneID id) const;  // none is logged
  const GemstoneData* Find(GemstoneID id) const;
  GemstoneID GetRandomGemstone(int level) const;  // NONE when there is no such level

  std::vector<GemstoneTypeData> types;
  std::vector<GemstoneLevelData> levels;
  std::vector<GemstoneData> gemstones;  // by id
};
