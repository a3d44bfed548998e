// When offers and events are on, as the game server announces it.
#pragma once
#include "core/ids.h"
#include "engine/base/date_time.h"

struct EventTimeData {
  bool IsActivateNow() const;
  DateTime GetDateTimeBegin() const { return DateTime::FromUnixMilliseconds(timeBegin); }
  DateTime GetDateTimeEnd() const { return GetDateTimeBegin() + TimeSpan::OfDays(dayDuration); }
  std::int64_t GetDateTimeEndMiliseconds() const;  // 0 while it is off; not used yet

  int version = 0;             // of the game, at least
  std::int64_t timeBegin = 0;  // Unix milliseconds
  int dayDuration = 0;
  int value = 0;
  std::string msg;
  FIELDS(version, timeBegin, dayDuration, value, msg)
};

struct EventHeroEvolutionRemoteData {
  bool IsActivateNow() const;
  DateTime GetDateTimeBegin() const { return DateTime::FromUnixMilliseconds(timeBegin); }
  DateTime GetDateTimeEnd() const { return GetDateTimeBegin() + TimeSpan::OfDays(dayDuration); }

  int version = 0;
  HeroID heroId{};
  std::int64_t timeBegin = 0;  // Unix milliseconds
  int dayDuration = 0;
  FIELDS(version, heroId, timeBegin, dayDuration)
};
