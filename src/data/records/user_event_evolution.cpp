#include "data/records/user_event_evolution.h"

#include "core/debug_custom.h"
#include "data/events/hero_evolution_data.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"

UserEventEvolution* UserEventEvolutionData::GetData(HeroID hero) {
  if (UserEventEvolution* stored = activatedData.Find(int(hero))) return stored;
  const long timeBegin = EventHeroEvolutionData::GetTimeBegin(hero);
  if (timeBegin <= 0) return nullptr;
  UserEventEvolution& run = activatedData[int(hero)] = {.heroId = hero, .timeBegin = timeBegin};
  DebugCustom::Log("Create new data=" + ToText(run));
  User().events.isDataChanged = true;
  return &run;
}

bool UserEventEvolutionData::CheckTime() {
  std::vector<int> over;
  for (const auto& [hero, run] : activatedData)
    if (!EventHeroEvolutionData::IsOpen(HeroID(hero))) over.push_back(hero);
  for (const int hero : over) {
    DebugCustom::LogFormat("RemoveEvolutionData={0}", hero);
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
