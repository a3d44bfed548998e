#include "core/home_arrival.h"

#include "core/ids/heroes.h"
#include "core/ids/turrets.h"

HomeArrival::HomeArrival() : upgradeHero(HeroID::DALTON), upgradeTurret(TurretID::BALISTA) {}
