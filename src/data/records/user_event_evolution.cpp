#include "data/records/user_event_evolution.h"

#include <set>

#include "core/debug_custom.h"
#include "data/events/hero_evolution_data.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"

UserEventEvolution* UserEventEvolutionData::GetData(HeroID hero) {
  if (UserEventEvolution* stored = activatedData.Find(int(hero))) return stored;
  const std::int64_t timeBegin = EventHeroEvolutionData::GetTimeBegin(hero);
  if (timeBegin <= 0) return nullptr;
  User().ChangeByItself([&] {
    activatedData[int(hero)] = {.heroId = hero, .timeBegin = timeBegin};
    User().events.isDataChanged = true;
  });
  UserEventEvolution* run = activatedData.Find(int(hero));
  DebugCustom::Log("Create new data=" + ToText(*run));
  return run;
}

namespace {
// Weeks that the server has only moved go on.
bool IsOver(HeroID hero, const UserEventEvolution& run) {
  const EventHeroEvolutionRemoteData* weeks = EventHeroEvolutionData::GetRemoteData(hero);
  if (!weeks || !weeks->IsActivateNow()) return true;
  const std::int64_t moved = run.timeBegin > 0 ? std::abs(weeks->timeBegin - run.timeBegin) : 0;
  return moved >= TimeSpan::OfDays(weeks->dayDuration).TotalMilliseconds();
}
}  // namespace

void UserEventEvolutionData::CheckTime() {
  std::set<HeroID> heroes;
  for (const auto& [hero, run] : activatedData) heroes.insert(HeroID(hero));
  for (const EventHeroEvolutionRemoteData& weeks : EventHeroEvolutionData::remoteData) heroes.insert(weeks.heroId);
  for (const HeroID hero : heroes) {
    const std::string name = Format("hero{0}", int(hero));
    const std::int64_t begin = EventHeroEvolutionData::IsOpen(hero) ? EventHeroEvolutionData::GetTimeBegin(hero) : 0;
    const DateTime now = DateTime::FromUnixMilliseconds(begin);
    const UserEventEvolution* run = activatedData.Find(int(hero));
    if (run ? !IsOver(hero, *run) : !User().events.ended.Has(name, now)) continue;
    DebugCustom::LogFormat("RemoveEvolutionData={0}", int(hero));
    User().events.ended.Change(name, DateTime::FromUnixMilliseconds(run ? run->timeBegin : 0), now,
                               [&] { activatedData.Remove(int(hero)); });
    User().events.isDataChanged = true;
  }
}

void UserEventEvolutionData::RefreshNewDay() {
  for (auto& [hero, run] : activatedData) {
    run.dailyAd = 0;
    run.shopClaimed.clear();
  }
}
