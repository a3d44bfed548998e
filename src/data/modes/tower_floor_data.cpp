#include "data/modes/tower_floor_data.h"

#include "core/unit_rules.h"
#include "data/game_data.h"
#include "data/goods/gear_data.h"

TeamDataTB TowerFloorData::GetTeam() const {
  BattleHeroData hero;
  hero.quality = quality;
  hero.level = level;
  hero.signatureItemLevel = CreateSignatureItem(level);
  if (const GearSetData* set = GameData::staticData.gears->GetSetData(gears)) hero.gears = set->GetListGearInSet();
  TeamDataTB team;
  for (const HeroID id : heroes) {
    hero.id = id;
    team.slots.push_back({.slotIndex = int(team.slots.size()), .heroData = hero});
  }
  return team;
}

const TowerFloorData* TowerData::GetFloorData(int floorNumber) const {
  const TowerFloorData* floor = Find(floorNumber);
  if (!floor) DebugCustom::LogFormat("Floor={0}, Total={1}", floorNumber, GetTotalFloors());
  return floor;
}

std::vector<RewardData> TowerData::GetFloorRewards(int floorNumber) const {
  const TowerFloorData* floor = GetFloorData(floorNumber);
  return floor ? floor->rewards : std::vector<RewardData>();
}
