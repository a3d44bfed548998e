// Ads and recommendations that this run of the game has shown.
#pragma once
#include <set>
#include <string>

#include "core/this_run.h"

struct ShownInRun {
  int countBattleShowAds = 0;                  // battles since the last ad between battles
  int showedAds = 0;                           // rewarded ones, which count towards the offer to remove ads
  double lastTimeShowRecommendPopups = -1000;  // real seconds since the start
  std::set<std::string> recommendedScreens;    // by key; each is recommended once
};
