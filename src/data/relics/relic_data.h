// Relics help a team in turn-based battles for as long as its run lasts: content/tables/relics/.
//   GameData::staticData.relics->GetData(RelicID::AllOutBlow)->GetDescription(2)      "Crit Rate of all heroes +10%."
#pragma once
#include "core/ids/relics.h"
#include "data/static_table.h"

struct RelicData {
  // Its levels are those that have a value; 0 when none has.
  int GetMinLevel() const;
  int GetMaxLevel() const;

  // In the player's language; empty for a level that is not in `values`.
  std::string GetName() const;
  std::string GetValueString(int level) const;
  std::string GetDescription(int level) const;

  RelicID id{};
  bool isLocked = false;  // not in the game
  int pool = 1;           // how rare it is, 1 to 3; also the first level at which it is offered
  RelicCategory category = RelicCategory::All;
  std::string icon;               // a sprite
  std::string name;               // English
  std::string formatDescription;  // English, with {0} for the value and {member} or {member%} for the numbers below
  std::vector<float> values;      // by level
  bool isFlatValue = false;       // points or turns, not a share

  // What only some relics have, by level ...
  std::vector<float> maxStacks;                  // the most that a growing bonus can reach
  std::vector<float> defReduces, attackReduces;  // the price of the bonus
  std::vector<float> energyGain;
  // ... and at every level.
  float hpPercent = 0;                 // the share of a hero's HP that decides
  float rate = 0;                      // a chance
  int duration = 0, durationStun = 0;  // turns
  int targets = 0;
  int invervalRounds = 0;
  int maxCount = 0;  // so often the value counts at most

  FIELDS(id, isLocked, pool, category, icon, name, formatDescription, values, isFlatValue, maxStacks, defReduces,
         attackReduces, energyGain, hpPercent, rate, duration, durationStun, targets, invervalRounds, maxCount)
};

struct RelicLevelData {
  int level = 0;
  std::string color;  // the palette's
  FIELDS(level, color)
};

struct StaticRelicData : StaticTable<RelicData, &RelicData::id> {
  StaticRelicData();
  const RelicLevelData* GetLevelData(int level) const { return levels.GetData(level); }

private:
  StaticTable<RelicLevelData, &RelicLevelData::level> levels{"tables/relics/levels",
                                                             {.says = "Relic level data null=", .isError = false}};
};
