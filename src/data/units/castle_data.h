// The castle: content/tables/castle.json. How far the player has built it is his UserCastleData.
#pragma once
#include "data/units/unit_data.h"

struct CastleData : BaseUnitData {
  static constexpr int MAX_MP_LEVEL = 90, MAX_REGEN_MP_LEVEL = 20;

  Stats CalculateBaseStats(int level) const;  // without MP, which has levels of its own
  float GetMaxMp(int mpLevel) const;
  float GetMpRegenPerSecond(int regenMpLevel) const;

  int GetLevelUnlockSkill(int index) const;
  int GetHeroSlotAvailable(int castleLevel) const;
  int GetLevelUnlockMpRegenUpgrade(int mpRegenLevel) const { return mpRegenLevel * 5; }

  // What the player must have reached before the castle may reach this level.
  int GetStageUnlockLevel(int level) const;
  int GetTeamLevelRequire(int level) const;

  float maxHpPercentRegen = 0;  // share of the HP that comes back each second
  float mpIncreasePerLevelUpgrade = 0, regenMpIncreasePerLevelUpgrade = 0;
  std::vector<int> levelUnlockSkills;  // castle level of each castle skill
  std::vector<int> levelUnlockSlot;    // castle level of each hero slot
  float baseGrowthDef = 0, baseGrowthHP = 0;

  FIELDS(baseStats, skills, maxHpPercentRegen, mpIncreasePerLevelUpgrade, regenMpIncreasePerLevelUpgrade,
         levelUnlockSkills, levelUnlockSlot, baseGrowthDef, baseGrowthHP)
};
