/*
 * Computes what the castle has at a given level and what it takes to raise it. Defense and HP
 * follow the castle level, while maximum MP and its regeneration each follow an upgrade level of
 * their own, so a caller needs three levels for the full picture.
 */
#include "data/units/castle_data.h"

#include "data/units/level_steps.h"

Stats CastleData::CalculateBaseStats(int level) const {
  Stats stats(baseStats);
  // Below level 1 gained would be negative, and std::pow with a broken exponent would return NaN.
  // Level 1 itself also gives the plain base stats, as all terms are then 0.
  if (level <= 0) return stats;
  const float gained = float(level - 1);
  stats.defense = std::pow(gained, 1.3f) + (0.2f * gained + (baseStats.defense + baseGrowthDef * gained));
  stats.maxHp =
      std::pow(gained, 1.9f) + (gained * gained * gained * (1 / 300.0f) + (baseStats.maxHp + baseGrowthHP * gained));
  return stats;
}

float CastleData::GetMaxMp(int mpLevel) const {
  // Level 1 is the base without any increase, and lower levels count as 1.
  return baseStats.maxMp + mpIncreasePerLevelUpgrade * float(std::max(mpLevel - 1, 0));
}
float CastleData::GetMpRegenPerSecond(int regenMpLevel) const {
  return baseStats.regenMpPerSecond + regenMpIncreasePerLevelUpgrade * float(std::max(regenMpLevel - 1, 0));
}

int CastleData::GetLevelUnlockSkill(int index) const {
  return index >= 0 && index < int(levelUnlockSkills.size()) ? levelUnlockSkills[std::size_t(index)] : 1;
}

int CastleData::GetHeroSlotAvailable(int castleLevel) const {
  // Searches from the last slot down: with {1, 5, 20}, castle level 7 gives 2 slots. One slot is
  // there in any case.
  for (std::size_t slot = levelUnlockSlot.size(); slot > 0; --slot)
    if (castleLevel >= levelUnlockSlot[slot - 1]) return int(slot);
  return 1;
}

int CastleData::GetStageUnlockLevel(int level) const {
  return ValueUpTo(level, {{20, 101}, {40, 110}, {50, 120}, {70, 210}, {85, 220}, {90, 310}, {111, 320}, {160, 340}},
                   540);
}
int CastleData::GetTeamLevelRequire(int level) const {
  return ValueUpTo(level, {{80, 0}, {100, 60}, {120, 80}, {140, 100}, {160, 120}, {180, 140}}, 160);
}
