#include "core/unit_rules.h"

#include <algorithm>
#include <cstdint>

Quality GetQualityByTier(Tier tier) {
  if (tier == Tier::SSR) return Quality::MYTHIC;
  return tier == Tier::SR ? Quality::LEGENDARY : Quality::RARE;
}

int CreateSignatureItem(int heroLevel) { return std::clamp((heroLevel - 200) / 5, 0, 40); }

FactionBonusType GetFactionBonus(const std::vector<FactionType>& turretAndHeroes) {
  std::vector<std::int64_t> counts;
  for (int faction = int(FactionType::FIRE); faction <= int(FactionType::DARK); ++faction)
    counts.push_back(std::count(turretAndHeroes.begin(), turretAndHeroes.end(), FactionType(faction)));
  std::sort(counts.rbegin(), counts.rend());
  switch (counts[0]) {
    case 5: return FactionBonusType::SAME_5;
    case 4: return FactionBonusType::SAME_4;
    case 3: return counts[1] >= 2 ? FactionBonusType::SAME_32 : FactionBonusType::SAME_3;
    default: return FactionBonusType::NONE;
  }
}

FactionBonus ValuesOf(FactionBonusType type) {
  switch (type) {
    case FactionBonusType::SAME_3: return {.increaseAttack = 0.1f};
    case FactionBonusType::SAME_32: return {.increaseAttack = 0.15f, .increaseFireRate = 0.1f};
    case FactionBonusType::SAME_4: return {.increaseAttack = 0.15f, .increaseFireRate = 0.15f};
    case FactionBonusType::SAME_5: return {.increaseAttack = 0.25f, .increaseFireRate = 0.1f};
    case FactionBonusType::NONE: return {};
  }
  return {};
}
