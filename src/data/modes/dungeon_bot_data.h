// One hero of a generated enemy team, as dungeon and maze store it. What earlier fights left of him stays.
#pragma once
#include "data/units/team_data.h"

struct DungeonBotData {
  DungeonBotData() = default;
  explicit DungeonBotData(const SlotDataTB& slot);
  BattleHeroData GetBattleHeroData() const;

  HeroID id{};
  Quality quality = Quality::COMMON;
  int level = 0;
  int index = 0;  // the slot
  std::vector<GearID> gears;
  std::optional<ArtifactBattleData> artifact;
  int signatureItemLevel = 0;
  float bonusAttackTB = 0, bonusHpTB = 0;
  float hpRemaining = 1;  // share; at 0 he is dead
  FIELDS(id, quality, level, index, gears, artifact, signatureItemLevel, bonusAttackTB, bonusHpTB, hpRemaining)
};
