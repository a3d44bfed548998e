// Small rules about heroes and turrets that need none of their data.
#pragma once
#include <vector>

#include "core/ids/units.h"

Quality GetQualityByTier(Tier tier);     // with which a unit of that tier starts
int CreateSignatureItem(int heroLevel);  // the level of a bot's signature item: one for every 5 levels from 200 on

// What a real-time team gains from units of one faction. Shares: 0.1 is 10 %.
FactionBonusType GetFactionBonus(const std::vector<FactionType>& turretAndHeroes);
struct FactionBonus {
  float increaseAttack = 0, increaseFireRate = 0;
};
FactionBonus ValuesOf(FactionBonusType type);
