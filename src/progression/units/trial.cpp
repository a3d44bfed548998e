#include "progression/units/trial.h"

#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ids/turrets.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"

namespace {
constexpr int kLevel = 200, kHelperLevel = 101;  // of whom he tries and the castle, of the turret beside a hero
constexpr int kHeroSlot = 1;                     // right beside the turret

// When he comes home, he is where he has tapped "Try", and what he was about to fight is prepared as it was. From the
// result of a battle there's no way back.
Action ReturnsHere() {
  const Ref<HomeScreen> home = HomeScreen::Instance();
  if (!home) return nullptr;
  return [before = DynamicValue::Instance(), menu = home->ReopensMenu(),
          screens = UIManager::Instance()->ReopensScreens()] {
    DynamicValue& battle = DynamicValue::Instance();
    const bool isAutoFire = battle.isAutoFire;  // he may have switched it in there
    battle = before;
    battle.isAutoFire = isAutoFire;
    menu();
    if (screens) screens();
  };
}

void BeginTrial(BattleTurretData turret, bool isHero) {
  ThisRun<HomeArrival>().reopen = ReturnsHere();
  DynamicValue& battle = DynamicValue::Instance();
  battle.playerTeamData = {.castle = {.level = kLevel, .mpUpgradeLevel = 90, .regenMpUpgradeLevel = 20},
                           .turret = std::move(turret)};
  battle.curGameMode = GameMode::TRIAL;
  battle.isTrialHero = isHero;
  UIManager::Instance()->FadeToLoadScene("Game");
}

BattleTurretData Turret(TurretID id, Quality quality, int level) {
  BattleTurretData turret;
  turret.id = id;
  turret.quality = quality;
  turret.level = level;
  return turret;
}
}  // namespace

void TryHero(HeroID id, int outfit) {
  BeginTrial(Turret(TurretID::BALISTA, Quality::LEGENDARY, kHelperLevel), true);
  BattleHeroData& hero = DynamicValue::Instance().playerTeamData.heroes[kHeroSlot];
  hero.id = id;
  hero.outfitId = outfit;
  hero.quality = Quality::MYTHIC;
  hero.level = kLevel;
}

void TryTurret(TurretID id) { BeginTrial(Turret(id, Quality::MYTHIC, kLevel), false); }
