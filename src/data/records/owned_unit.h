// What the player's heroes and turrets have in common: levels, evolution, gemstones and gears.
// Who levels up, evolves or enhances has paid before; what would go beyond a limit does nothing.
#pragma once
#include "core/ids.h"
#include "core/ids/gears.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/stats.h"

class BaseUserData;
struct GemstoneData;
struct TeamLevelUpCost;
struct UnitQualityData;

class OwnedUnit {
public:
  const UnitQualityData& GetQualityData() const;
  int GetMaxLevelUpgrade() const;
  bool CanLevelUp(int levels = 1) const { return levels > 0 && level + levels <= GetMaxLevelUpgrade(); }
  void LevelUp(int levels);
  bool CanEvolve() const { return quality < int(Quality::IMMORTAL_VI); }
  void Evolve();
  void ResetLevel();  // to level 1 and at most mythic

  // What a reset pays back in part: all that was spent on levels, and on grades above mythic.
  int GetGoldUsed() const;
  int GetTokenUsed() const;
  int GetEvolutionStoneUsed() const;
  int GetFragmentExtraUsed() const;

  bool CanWear(const GemstoneData& stone) const;    // its level suffices
  int AddGemstone(GemstoneID gemstone);             // its slot, -1 when all three are taken
  void SetGemstone(int slot, GemstoneID gemstone);  // in the place of what is there
  void RemoveGemstone(int slot);
  bool AutoEquipGemstones(bool isTurnBased);  // the best that lie unused; false when none fits
  GemstoneID BetterGemstone(int slot) const;  // an unused one for this place; NONE when there is none
  bool ExchangeGemstones();          // for unused ones of higher levels that are better; false when there is none
  int LevelForNextGemstone() const;  // at which a better unused one can be worn; 0 when there is none

  // Gears move between the unit and the player's stock.
  std::vector<GearID> GetEquippedGears() const;
  GearID GetEquippedGearBySlot(GearSlotType slot) const;
  bool IsNotifyStrongerGear(GearSlotType slot) const;  // the stock has a better one
  void EquipGear(GearID gear);
  void UnequipGear(GearID gear);
  void UnequipAllGears();                    // not used yet
  GearID BestGear(GearSlotType slot) const;  // of the worn and the unused ones
  std::vector<GearID> BestGears() const;
  bool AutoEquipGears();  // those; false when all are worn already
  void ValidateGears();   // after loading: what can't be worn goes into the stock

  ProtectedInt quality, level = 1;
  IdMap<int> addedGemstones;  // gemstone ids by slot
  std::vector<SavedId> gears;

protected:
  OwnedUnit() = default;
  OwnedUnit(Quality quality, int level) : quality(int(quality)), level(std::max(level, 1)) {}
  ~OwnedUnit() = default;

  void MarkChanged() const;
  virtual BaseUserData& Record() const = 0;  // where the unit is saved
  virtual const TeamLevelUpCost& Costs() const = 0;
  virtual Stats StatsWith(const StatsModifiers& modifiers) const = 0;
  virtual float GetPowerWith(const IdMap<int>& gemstones, bool isTurnBased) const = 0;  // ... and all else that it has

private:
  int SumOfGradesAboveMythic(int UnitQualityData::* cost) const;
  GemstoneID BestUnusedGemstone(bool isTurnBased) const;
  std::vector<const GemstoneData*> UnusedGemstones() const;  // that it may wear
  float PowerWith(const GemstoneData& stone, bool isTurnBased) const;
};
