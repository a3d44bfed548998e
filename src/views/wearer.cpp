#include "views/wearer.h"

#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

OwnedUnit* Wearer::Unit() const {
  UserData& user = User();
  if (heroId != HeroID::NONE) return user.heroes.acquired.Find(heroId);
  return user.turrets.acquired.Find(turretId);
}

std::string Wearer::Name() const {
  const StaticUnitData& units = *GameData::staticData.units;
  return Localize(heroId != HeroID::NONE ? units.GetHeroData(heroId)->heroName
                                         : units.GetTurretData(turretId)->turretName);
}
