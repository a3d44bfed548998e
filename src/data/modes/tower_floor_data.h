// The tower's floors: content/tables/tower.json. GameData::staticData.tower->GetFloorData(towerFloorPassed + 1)
#pragma once
#include "data/reward.h"
#include "data/static_table.h"
#include "data/units/team_data.h"

struct TowerFloorData {
  TeamDataTB GetTeam() const;
  float GetPower() const { return GetTeam().GetBattlePower(); }

  int floorIndex = 0;  // from 1
  bool isElite = false;
  // All its heroes are alike in these.
  Quality quality = Quality::COMMON;
  int level = 0;
  GearSetID gears{};
  std::vector<HeroID> heroes;  // from the front
  std::vector<RewardData> rewards;
  FIELDS(floorIndex, isElite, quality, level, gears, heroes, rewards)
};

struct TowerData : StaticTable<TowerFloorData, &TowerFloorData::floorIndex> {
  TowerData() : StaticTable("tables/tower") {}
  int GetTotalFloors() const { return int(size()); }
  const TowerFloorData* GetFloorData(int floorNumber) const;  // none above the top
  std::vector<RewardData> GetFloorRewards(int floorNumber) const;
};
