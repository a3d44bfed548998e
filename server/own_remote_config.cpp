#include "own_remote_config.h"

#include "data/events/remote_config.h"
#include "engine/base/json_text.h"

std::string MakeRemoteConfig(DateTime now, const std::string& serverAddress) {
  constexpr int kDays = 10;  // as long as events last: all are on, and begin anew together
  const DateCycle events{DateTime(2021, 1, 1), kDays};
  const long begin = events.StartOf(events.IndexAt(now)).UnixMilliseconds();
  const EventTimeData window{.version = 1, .timeBegin = begin, .dayDuration = kDays};
  return ToText(RemoteConfigResponse{
      .url_ping = serverAddress + "/time",
      .time_event_treasure_hunt = begin,
      .time_event_slot_machine = begin,
      .time_event_legion_war = begin,
      .time_event_pool_party = begin,
      .time_event_bingo = begin,
      .data_package_monthly = window,
      .data_package_step = window,
      .data_event_ultimate_forge = window,
      .is_enable_guild = 1,
      .version_unlock_tower_android = 1,
      .eventHeroEvolution = {{.version = 1, .heroId = HeroID::MINA, .timeBegin = begin, .dayDuration = kDays}}});
}
