#include "own_remote_config.h"

#include "core/ids/heroes.h"
#include "data/events/game_event_data.h"
#include "data/events/hero_evolution_data.h"
#include "data/events/remote_config.h"
#include "data/game_data.h"
#include "engine/base/json_text.h"

namespace {
// The events take turns, as their tables say. One begins every five days and lasts ten, so two are always on. Each
// comes again after thirty days, however many there are: so a new event moves no run that a player is in.
constexpr int kDaysOfEvent = 10, kDaysBetweenEvents = 5, kDaysBetweenRuns = 30;
// One after the other; each needs a screen and a banner.
constexpr HeroID kFeaturedHeroes[]{HeroID::MINA, HeroID::HEIRANI};

struct EventRun {
  int number;          // of this event's runs
  std::int64_t begin;  // Unix milliseconds
};

// The run that is on, or else the next one: it then begins also for a game that is not started anew.
EventRun RunOf(int turn, DateTime now) {
  const DateCycle runs{DateTime(2021, 1, 18).AddDays(turn * kDaysBetweenEvents), kDaysBetweenRuns};
  const int number = runs.IndexAt(now.AddDays(-kDaysOfEvent)) + 1;
  return {number, runs.StartOf(number).UnixMilliseconds()};
}

EventHeroEvolutionRemoteData FeaturedHeroAt(DateTime now) {
  const EventRun run = RunOf(GameData::staticData.eventEvolutionData->turn, now);
  return {.version = 1,
          .heroId = kFeaturedHeroes[std::size_t(run.number) % std::size(kFeaturedHeroes)],
          .timeBegin = run.begin,
          .dayDuration = kDaysOfEvent};
}
}  // namespace

std::string MakeRemoteConfig(DateTime now, const std::string& serverAddress) {
  const DateCycle offers{DateTime(2021, 1, 1), 10};  // always on, and anew every ten days
  const EventTimeData window{
      .version = 1, .timeBegin = offers.StartOf(offers.IndexAt(now)).UnixMilliseconds(), .dayDuration = offers.days};
  RemoteConfigResponse config{.url_ping = serverAddress + "/time",
                              .data_package_monthly = window,
                              .data_package_step = window,
                              .data_event_ultimate_forge = window,
                              .is_enable_guild = 1,
                              .version_unlock_tower_android = 1,
                              .eventHeroEvolution = {FeaturedHeroAt(now)}};
  for (const BaseGameEventData& event : *GameData::staticData.events)
    config.eventStarts[event.id] = RunOf(event.turn, now).begin;
  return ToText(config);
}
