// Seasons in which players compete on the game server, and how the server names them.
#pragma once
#include "engine/base/date_time.h"
#include "engine/base/format.h"

struct Season : DateCycle {
  std::string KeyAt(DateTime date) const {  // index, first and last day: "00-220304042021"
    const int index = IndexAt(date);
    const DateParts first = StartOf(index).Parts(), last = (StartOf(index + 1) - TimeSpan::OfSeconds(1)).Parts();
    return Format("{5:00}-{0:00}{1:00}{2:00}{3:00}{4}", first.day, first.month, last.day, last.month, last.year, index);
  }
  std::string KeyBefore(DateTime date) const { return KeyAt(date.AddDays(-days)); }
};

inline const Season arenaSeasons{{DateTime(2021, 3, 22), 14}};
inline const Season worldBossSeasons{{DateTime(2021, 4, 5), 7}};
