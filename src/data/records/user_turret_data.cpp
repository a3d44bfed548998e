#include "data/records/user_turret_data.h"

#include "core/game_config.h"
#include "core/ids/turrets.h"

void UserTurretData::InitData() {
  const auto& first = GameConfig::Instance()->startingTurret;
  if (first.id != TurretID::NONE) ReceiveTurret(first.id, first.quality, first.level);
  isDataChanged = true;
}

void UserTurretData::ValidateData() {
  UnitCollection::ValidateData();
  if (GetOwned().empty()) InitData();  // no battle can be fought without one
}

const UserTurret* UserTurretData::GetHighestLevelTurret() const {
  const UserTurret* highest = nullptr;
  for (const UserTurret* turret : GetOwned())
    if (!highest || turret->level > highest->level) highest = turret;
  return highest;
}
