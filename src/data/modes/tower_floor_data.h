// The tower's floors: content/tables/tower.json. GameData::staticData.tower->Find(towerFloorPassed + 1)
#pragma once
#include "data/reward.h"
#include "data/static_table.h"
#include "data/units/team_data.h"

struct TowerFloorData {
  TeamDataTB GetTeam() const;

  int floorIndex = 0;  // from 1
  bool isElite = false;
  // All its heroes are alike in these.
  Quality quality = Quality::COMMON;
  int level = 0;
  GearSetID gears = GearSetID::NONE;
  std::vector<HeroID> heroes;  // from the front
  std::vector<RewardData> rewards;
  FIELDS(floorIndex, isElite, quality, level, gears, heroes, rewards)
};

struct StaticTowerData : StaticTable<TowerFloorData, &TowerFloorData::floorIndex> {
  StaticTowerData() : StaticTable("tables/tower") {}
};
