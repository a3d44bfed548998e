#include "data/events/event_time_data.h"

#include "core/game_config.h"
#include "core/master_info.h"

bool EventTimeData::IsActivateNow() const {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  return GameConfig::Instance()->version >= version && timeBegin > 0 && now >= GetDateTimeBegin() &&
         now < GetDateTimeEnd();
}
std::int64_t EventTimeData::GetDateTimeEndMiliseconds() const {
  return IsActivateNow() ? GetDateTimeEnd().UnixMilliseconds() : 0;
}

bool EventHeroEvolutionRemoteData::IsActivateNow() const {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  return timeBegin > 0 && now >= GetDateTimeBegin() && now < GetDateTimeEnd();
}
