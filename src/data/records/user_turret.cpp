#include "data/records/user_turret.h"

#include "data/records/base_user_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

const StaticTurretData& UserTurret::Table() { return GameData::staticData.units->turrets; }
BaseUserData& UserTurret::Record() const { return User().turrets; }
const TeamLevelUpCost& UserTurret::Costs() const { return *GameData::staticData.turretLevelUpCost; }
Stats UserTurret::StatsWith(const StatsModifiers& modifiers) const {
  return StatsUtils::CalculateTurretStats(TurretID(id), Quality(int(quality)), level, modifiers);
}

const TurretData* UserTurret::GetTurretData() const { return Table().Find(TurretID(id)); }

BattleTurretData UserTurret::GetBattleTurretData() const {
  BattleTurretData turret;
  turret.id = TurretID(id);
  turret.quality = Quality(int(quality));
  turret.level = level;
  turret.SetGemstones(addedGemstones);
  turret.SetGears(gears);
  return turret;
}

float UserTurret::GetPowerWith(const IdMap<int>& gemstones, bool isTurnBased) const {
  if (isTurnBased) return 0;  // turrets stay at home
  BattleTurretData turret = GetBattleTurretData();
  turret.SetGemstones(gemstones);
  return turret.GetStats(User().GetOtherModifiers()).GetCombatPower(false);
}
