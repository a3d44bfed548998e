#include "data/growth/artifact_data.h"

#include <algorithm>

#include "data/user_data.h"

int ArtifactTierData::GetLevel(int exp) const {
  return 1 + int(std::upper_bound(expLevels.begin(), expLevels.end(), exp) - expLevels.begin());
}

StatsModifiers ArtifactData::GetModifiers(int level, FactionType owner, bool isTurnBased) const {
  StatsModifiers modifiers;
  if (level <= 0) return modifiers;
  const float gained = float(level - 1);
  if (isTurnBased) {
    for (const GrowingStat& stat : arenaStats) modifiers.push_back({stat.type, stat.base + stat.growth * gained});
    if (arenaFactionModifier && owner == faction) modifiers.push_back(*arenaFactionModifier);
  } else {
    modifiers.push_back({StatsModifierType::ATTACK_PERCENT, campaignAttackBase + campaignAttackGrowth * gained});
    if (campaignModifier) modifiers.push_back(*campaignModifier);
  }
  return modifiers;
}

int UserArtifact::GetLevel() const {
  const StaticArtifactData& artifacts = *GameData::staticData.artifacts;
  const ArtifactData* kind = artifacts.GetData(sourceId);
  const ArtifactTierData* tier = kind ? artifacts.tiers.GetData(kind->tier) : nullptr;
  return tier ? tier->GetLevel(exp) : 1;
}
