// Artifacts: each hero wears one. content/tables/artifacts.json, artifact_tiers.json and artifact_summon.json.
#pragma once
#include "core/ids/artifacts.h"
#include "core/ids/units.h"
#include "data/reward.h"
#include "data/static_table.h"
#include "data/stats.h"

struct ArtifactTierData {
  int GetLevel(int exp) const;  // from 1
  int GetMaxLevel() const { return int(expLevels.size()) + 1; }
  int GetExpToNextLevel(int exp) const;  // 0 at the highest

  Tier tier = Tier::R;
  std::vector<int> expLevels;  // in all, for level 2, 3 ...
  int fragmentsToUnlock = 0;   // of one artifact, which they become
  int universalToSummon = 0;   // universal fragments that summon any artifact of the tier
  float summonChance = 0;      // that a ticket brings something of this tier
  int fragmentsSummoned = 0;   // when that is no whole artifact
  FIELDS(tier, expLevels, fragmentsToUnlock, universalToSummon, summonChance, fragmentsSummoned)
};

struct ArtifactData {
  StatsModifiers GetModifiers(int level, FactionType owner, bool isTurnBased) const;
  const ArtifactTierData& GetTierData() const;

  struct GrowingStat {
    StatsModifierType type = StatsModifierType::NONE;
    float base = 0, growth = 0;  // at level 1, and more with each further one
    FIELDS(type, base, growth)
  };

  ArtifactID id{};
  std::string name;
  std::string icon;  // a sprite
  Tier tier = Tier::R;
  float campaignAttackBase = 0, campaignAttackGrowth = 0;
  std::optional<StatsModifier> campaignModifier;
  std::vector<GrowingStat> arenaStats;
  FactionType faction = FactionType::NONE;  // whose heroes also get:
  std::optional<StatsModifier> arenaFactionModifier;
  FIELDS(id, name, icon, tier, campaignAttackBase, campaignAttackGrowth, campaignModifier, arenaStats, faction,
         arenaFactionModifier)
};

struct ArtifactSummonData {
  float shareWhole = 0, shareUniversal = 0;  // of all summons; the others bring fragments of one artifact
  int dust = 0;                              // comes with each
  int summonsPerGuarantee = 1;
  std::vector<RewardData> guaranteeRewards;
  FIELDS(shareWhole, shareUniversal, dust, summonsPerGuarantee, guaranteeRewards)
};

struct StaticArtifactData : StaticTable<ArtifactData, &ArtifactData::id> {
  StaticArtifactData() : StaticTable("tables/artifacts", {.says = "Not found="}) {}

  StaticTable<ArtifactTierData, &ArtifactTierData::tier> tiers{"tables/artifact_tiers"};
  ArtifactSummonData summon = LoadContent<ArtifactSummonData>("tables/artifact_summon");
};

struct ArtifactUtils {
  static ArtifactID UniversalOf(Tier tier) { return ArtifactID(int(ArtifactID::UniversalR) + int(tier)); }
  static Tier TierOfUniversal(ArtifactID id) { return Tier(int(id) - int(ArtifactID::UniversalR)); }

  static std::string GetName(const RewardArtifactDetail& artifact);  // in the player's language, as the next two
  static std::string GetUniversalNote(ArtifactID id);                // what the fragments are for
  static std::string GetUniversalTooltips(ArtifactID id);

  static int GetRequiredFragments(ArtifactID id);  // that make an artifact; 0 for what the tables lack
  static ArtifactID DrawArtifact(Tier tier);
};
