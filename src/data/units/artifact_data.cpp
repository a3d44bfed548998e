/*
 * Works out an artifact's level from its experience, its modifiers from that level, and the names
 * and fragment counts shown for it. Universal fragments have no row among the artifacts: their id
 * carries the tier, so the functions in ArtifactUtils must tell the two sorts of id apart before
 * they look anything up.
 */
#include "data/units/artifact_data.h"

#include <algorithm>

#include "core/ids/artifacts.h"
#include "core/localize_manager.h"
#include "data/game_data.h"
#include "data/units/unit_quality.h"
#include "engine/base/random.h"

int ArtifactTierData::GetLevel(int exp) const {
  // Counts the thresholds already reached, so expLevels must ascend. With {100, 300}, 99 gives
  // level 1, exactly 100 gives 2 and 300 gives 3.
  return 1 + int(std::upper_bound(expLevels.begin(), expLevels.end(), exp) - expLevels.begin());
}

int ArtifactTierData::GetExpToNextLevel(int exp) const {
  const int level = GetLevel(exp);
  // Level 1 waits for entry 0, hence the index. With {100, 300}, 120 is level 2 and lacks 300 -
  // 120 = 180.
  return level < GetMaxLevel() ? expLevels[std::size_t(level - 1)] - exp : 0;
}

const ArtifactTierData& ArtifactData::GetTierData() const {
  return *GameData::staticData.artifacts->tiers.GetData(tier);
}

StatsModifiers ArtifactData::GetModifiers(int level, FactionType owner, bool isTurnBased) const {
  StatsModifiers modifiers;
  // Level 0 means no bonus at all, while level 1 already gives the full base. A base of 0.1 with
  // growth 0.02 makes 0.2 at level 6. The optional modifiers below don't grow with the level.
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

std::string ArtifactUtils::GetName(const RewardArtifactDetail& artifact) {
  if (artifact.IsUniversal()) return Localize("{0} Artifact Fragments", GetTierLabel(TierOfUniversal(artifact.id)));
  const ArtifactData* data = GameData::staticData.artifacts->GetData(artifact.id);
  if (!data) return "";
  return artifact.isFragment ? Localize("{0} Fragments [of a hero, turret or artifact]", Localize(data->name))
                             : Localize(data->name);
}

std::string ArtifactUtils::GetUniversalNote(ArtifactID id) {
  return Localize("Collect {0} to summon a random {1} artifact.", GetRequiredFragments(id),
                  GetTierLabel(TierOfUniversal(id)));
}

std::string ArtifactUtils::GetUniversalTooltips(ArtifactID id) {
  return RewardData(RewardArtifactDetail{id, true}).GetName(true) + "\n" + GetUniversalNote(id);
}

int ArtifactUtils::GetRequiredFragments(ArtifactID id) {
  const StaticArtifactData& artifacts = *GameData::staticData.artifacts;
  if (const ArtifactData* kind = artifacts.Find(id)) return kind->GetTierData().fragmentsToUnlock;
  // An id below UniversalR would give a negative tier, so it is sorted out before the conversion.
  const ArtifactTierData* tier = id >= ArtifactID::UniversalR ? artifacts.tiers.Find(TierOfUniversal(id)) : nullptr;
  return tier ? tier->universalToSummon : 0;
}

ArtifactID ArtifactUtils::DrawArtifact(Tier tier) {
  std::vector<ArtifactID> ids;
  for (const ArtifactData& artifact : *GameData::staticData.artifacts)
    if (artifact.tier == tier) ids.push_back(artifact.id);
  // The tier needs at least one artifact: in an empty list no index passes the check of at().
  return ids.at(std::size_t(chance.Index(int(ids.size()))));
}
