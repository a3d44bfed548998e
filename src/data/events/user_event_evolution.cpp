#include "data/events/user_event_evolution.h"

#include <algorithm>

#include "core/debug_custom.h"

namespace {
bool AreWeeksOf(HeroID hero) {
  for (const EventHeroEvolutionRemoteData& weeks : EventHeroEvolutionData::remoteData)
    if (weeks.heroId == hero) return weeks.IsActivateNow();
  return false;
}
}  // namespace

bool UserEventEvolutionData::CheckTime() {
  std::vector<int> over;
  for (const auto& [hero, run] : activatedData)
    if (!AreWeeksOf(HeroID(hero))) over.push_back(hero);
  for (const int hero : over) {
    DebugCustom::Log(Format("RemoveEvolutionData={0}", hero));
    activatedData.Remove(hero);
  }
  return !over.empty();
}

void UserEventEvolutionData::RefreshNewDay() {
  for (auto& [hero, run] : activatedData) {
    run.dailyAd = 0;
    run.shopClaimed.clear();
  }
}
