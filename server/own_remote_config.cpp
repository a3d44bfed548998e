#include "own_remote_config.h"

#include "core/ids/heroes.h"
#include "data/events/remote_config.h"
#include "engine/base/json_text.h"

namespace {
// The six events take turns. One begins every five days and lasts ten, so two are always on.
enum class EventTurn { BINGO, TREASURE_HUNT, HERO_EVOLUTION, POOL_PARTY, LEGION_WAR, SLOT_MACHINE, COUNT };
constexpr int kDaysOfEvent = 10, kDaysBetweenEvents = 5;
// One after the other; each needs a screen and a banner.
constexpr HeroID kFeaturedHeroes[]{HeroID::MINA, HeroID::HEIRANI};

struct EventRun {
  int number;  // of this event's runs
  long begin;  // Unix milliseconds
};

// The run that is on, or else the next one: it then begins also for a game that is not started anew.
EventRun RunOf(EventTurn turn, DateTime now) {
  const DateCycle runs{DateTime(2021, 1, 18).AddDays(int(turn) * kDaysBetweenEvents),
                       int(EventTurn::COUNT) * kDaysBetweenEvents};
  const int number = runs.IndexAt(now.AddDays(-kDaysOfEvent)) + 1;
  return {number, runs.StartOf(number).UnixMilliseconds()};
}

EventHeroEvolutionRemoteData FeaturedHeroAt(DateTime now) {
  const EventRun run = RunOf(EventTurn::HERO_EVOLUTION, now);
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
                              .time_event_treasure_hunt = RunOf(EventTurn::TREASURE_HUNT, now).begin,
                              .time_event_slot_machine = RunOf(EventTurn::SLOT_MACHINE, now).begin,
                              .time_event_legion_war = RunOf(EventTurn::LEGION_WAR, now).begin,
                              .time_event_pool_party = RunOf(EventTurn::POOL_PARTY, now).begin,
                              .time_event_bingo = RunOf(EventTurn::BINGO, now).begin,
                              .data_package_monthly = window,
                              .data_package_step = window,
                              .data_event_ultimate_forge = window,
                              .is_enable_guild = 1,
                              .version_unlock_tower_android = 1,
                              .eventHeroEvolution = {FeaturedHeroAt(now)}};
  config.community_discord = "https://fellmarch.example/chat";
  config.link_more_game_android = "https://fellmarch.example/more";
  return ToText(config);
}
