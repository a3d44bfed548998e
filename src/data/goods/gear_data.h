// Gear: heroes and turrets wear one piece in each of four slots; several pieces of one set give a bonus.
//   GameData::staticData.gears->GetGearData(GearID::RARE_2_HEAD)->GetName()       "Ranger's Hood II"
// The higher a gear's id, the stronger it is. What the pieces and sets give is made from the few lines of
// content/tables/gears.json. Pieces that nobody wears are in User().gears.
#pragma once
#include "core/ids/gears.h"
#include "core/ids/units.h"
#include "data/stats.h"
#include "engine/base/ordered_map.h"

struct GearSetData {
  std::string GetName() const;     // in the player's language, as the next one: "Ranger II"
  std::string GetSetName() const;  // ... over what it gives: "Ranger Set Bonus - II"
  std::vector<GearID> GetListGearInSet() const;
  int Stars() const { return int(id) % 10 + 1; }
  const StatsModifiers& GetBonus(bool isTurnBased) const { return isTurnBased ? setBonus : campaignSetBonus; }

  GearSetID id{};
  std::string setName;                        // English
  GearSetID materialSetType{};                // three of its pieces are forged into one of this set; NONE: can't be
  int goldForge = 0;                          // for each piece forged into this set
  int goldSell = 0;                           // for each piece sold
  int maxStars = 0;                           // of the best set of this grade
  StatsModifiers setBonus, campaignSetBonus;  // the first for two pieces, the second for three, the third for four
};

struct GearData {
  GearSetID SetID() const { return GearSetID(int(id) / 10); }
  GearSlotType SlotType() const { return GearSlotType(int(id) % 10); }
  Quality GetQuality() const { return Quality(int(id) / 100 - 1); }
  int Stars() const { return int(id) / 10 % 10 + 1; }
  GearID MaterialGearID() const;  // three of it are forged into this one; NONE: can't be forged

  std::string GetName() const;  // in the player's language
  std::string Icon() const;     // the sprite's name
  const StatsModifiers& GetModifiers(bool isTurnBased) const { return isTurnBased ? modifiers : campaignModifiers; }

  GearID id{};
  std::string gearName;  // English
  const GearSetData* setData = nullptr;
  StatsModifiers modifiers, campaignModifiers;
};

struct StaticGearData {
  StaticGearData();
  StaticGearData(const StaticGearData&) = delete;  // the gears point to their sets

  // Whatever is not there is logged.
  const GearData* GetGearData(GearID id) const;
  const GearSetData* GetSetData(GearSetID id) const;
  std::vector<const GearData*> GetListGearBySet(GearSetID id) const;
  const GearData* GetRandomGearBySet(GearSetID id) const;

  const GearData* Find(GearID id) const;  // for ids that may be none

  std::vector<GearSetData> sets;    // the weakest first
  std::vector<GearData> inventory;  // all gears there are, the weakest first
};

struct GearUtils {
  // Of the gears that one unit wears.
  static OrderedMap<GearSetID, int> GetSetBonuses(const std::vector<GearID>& gears);  // pieces by set
  static int GetNumberGearSameSet(const std::vector<GearID>& gears, GearSetID set);
  static StatsModifiers GetModifierSetBonus(const std::vector<GearID>& gears, bool isTurnBased);

  static std::string GetGearSlotName(GearSlotType slot);  // in the player's language
};
