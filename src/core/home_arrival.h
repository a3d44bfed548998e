// What the home screen does and shows when it comes next.
#pragma once
#include "core/ids.h"
#include "core/ids/game_mode.h"
#include "core/ids/home.h"
#include "core/this_run.h"

struct HomeArrival {
  HomeArrival();

  HomeNavigation homeNavigation = HomeNavigation::NONE;
  bool isShowTutorialUpgrade = false;  // after a lost battle
  Action reopen;                       // after a trial or a spar: the screens from which it was begun
  bool isShowModeHard = false;         // the campaign map opens on its hard side
  int lastVipLevel = 0;                // before the latest points

  // the upgrade tab
  MenuUpgradeType upgradePage = MenuUpgradeType::HEROES;
  HeroID upgradeHero;
  std::vector<HeroID> listedHeroes;  // to whom the arrows of his page lead
  TurretID upgradeTurret;            // none: the one with which he fights

  ChallengeType challengeFocus = ChallengeType::NONE;  // the banner that the challenge tab shows when it opens next
  bool entersChallenge = false;                        // ... and whose screen it opens
  bool entersGuildBoss = false;                        // the guild's screen opens next where he has come from
};

void OpenHeroPage(HeroID hero, std::vector<HeroID> neighbours = {});  // to whom its arrows lead; none: all there are
