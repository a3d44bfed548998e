#include "core/home_arrival.h"

#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "core/ui/ui_manager.h"

HomeArrival::HomeArrival() : upgradeHero(HeroID::DALTON), upgradeTurret(TurretID::NONE) {}

void OpenHeroPage(HeroID hero, std::vector<HeroID> neighbours) {
  HomeArrival& home = ThisRun<HomeArrival>();
  home.upgradeHero = hero;
  home.listedHeroes = std::move(neighbours);
  OpenUI(UIKey::HERO_INFO);
}
