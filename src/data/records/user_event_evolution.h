// Weeks of one hero: packs for each of his evolutions, and a summon that favours him. Several may be on at once.
#pragma once
#include "core/ids.h"
#include "engine/base/type_rules.h"

struct UserEventEvolution {
  HeroID heroId{};
  std::int64_t timeBegin = 0;  // Unix milliseconds
  int dailyAd = 0;
  std::vector<int> packageFreeClaimed;      // evolutions by index
  OrderedMap<int, int> packagePaidClaimed;  // times by evolution
  OrderedMap<int, int> shopClaimed;         // times by offer, today
  int totalSummons = 0;
  std::vector<int> accumulateClaimed;  // milestones of summons by index
  FIELDS(heroId, timeBegin, dailyAd, packageFreeClaimed, packagePaidClaimed, shopClaimed, totalSummons,
         accumulateClaimed)
};

class UserEventEvolutionData {
public:
  UserEventEvolution* GetData(HeroID hero);  // made when first asked for; none for a hero who was not announced
  void CheckTime();                          // forgets heroes whose weeks are over
  void RefreshNewDay();

  OrderedMap<int, UserEventEvolution> activatedData;  // by hero
  FIELDS(activatedData)
};
