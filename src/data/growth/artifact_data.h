// Artifacts: each hero wears one. content/tables/artifacts.json and artifact_tiers.json.
#pragma once
#include "core/ids/units.h"
#include "data/static_table.h"
#include "data/stats.h"

struct ArtifactTierData {
  int GetLevel(int exp) const;  // from 1

  Tier tier = Tier::R;
  std::vector<int> expLevels;  // in all, for level 2, 3 ...
  FIELDS(tier, expLevels)
};

struct ArtifactData {
  StatsModifiers GetModifiers(int level, FactionType owner, bool isTurnBased) const;

  struct GrowingStat {
    StatsModifierType type = StatsModifierType::NONE;
    float base = 0, growth = 0;  // at level 1, and more with each further one
    FIELDS(type, base, growth)
  };

  int id = 0;
  std::string name;
  Tier tier = Tier::R;
  float campaignAttackBase = 0, campaignAttackGrowth = 0;
  std::optional<StatsModifier> campaignModifier;
  std::vector<GrowingStat> arenaStats;
  FactionType faction = FactionType::NONE;  // whose heroes also get:
  std::optional<StatsModifier> arenaFactionModifier;
  FIELDS(id, name, tier, campaignAttackBase, campaignAttackGrowth, campaignModifier, arenaStats, faction,
         arenaFactionModifier)
};

struct StaticArtifactData : StaticTable<ArtifactData, &ArtifactData::id> {
  StaticArtifactData() : StaticTable("tables/artifacts") {}

  StaticTable<ArtifactTierData, &ArtifactTierData::tier> tiers{"tables/artifact_tiers"};
};
