// The player's units as they enter a battle, free of the records they come from: so opponents, bots and trials can be
// made of the same.
#pragma once
#include <optional>

#include "core/ids.h"
#include "core/ids/units.h"
#include "core/saved_id.h"
#include "data/stats.h"

struct ArtifactBattleData {
  ArtifactID id{};
  int level = 0;
  FIELDS(id, level)
};

struct BattleUnitData {
  Quality quality = Quality::COMMON;
  int level = 0;
  OrderedMap<int, int> gemstones;  // gemstone ids by slot
  std::vector<GearID> gears;

  // As records keep them.
  void SetGemstones(const IdMap<int>& saved);
  void SetGears(const std::vector<SavedId>& saved);

protected:
  StatsModifiers GetEquipmentModifiers(bool isTurnBased) const;  // of gemstones and gears
};

struct BattleHeroData : BattleUnitData {
  StatsModifiers GetModifiers(bool isTurnBased) const;  // of skills, gemstones, gears, outfit, artifact ...
  Stats GetStats(const StatsModifiers& otherModifiers, bool isTurnBased) const;
  bool IsUnlockedSignaturePerk(int perkIndex) const;

  HeroID id{};
  int outfitId = 0;  // 0: the hero's own look
  float bonusAttackTB = 0, bonusHpTB = 0;
  float hpRemaining = 1;  // share of the HP with which the hero begins
  std::optional<ArtifactBattleData> artifact;
  int signatureItemLevel = 0;

  FIELDS(id, outfitId, quality, level, bonusAttackTB, bonusHpTB, hpRemaining, gemstones, gears, artifact,
         signatureItemLevel)
};

struct BattleTurretData : BattleUnitData {
  StatsModifiers GetModifiers() const;
  Stats GetStats(const StatsModifiers& otherModifiers) const;

  TurretID id{};

  FIELDS(id, quality, level, gemstones, gears)
};

struct BattleCastleData {
  int level = 1, mpUpgradeLevel = 1, regenMpUpgradeLevel = 1;
};
