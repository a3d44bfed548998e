#include <algorithm>

#include "made_up_deeds.h"
#include "made_up_players.h"

DateTime MadeUpRhythm::TimeOf(std::int64_t number) const {
  const std::int64_t length = period.TotalMilliseconds();
  const int early = isLoose ? ChanceOfText("pause of " + owner, number).Index(int(length)) : 0;
  return first + TimeSpan::OfMilliseconds(number * length - early);
}

std::vector<MadeUpRhythm::Beat> MadeUpRhythm::TakeDue(ServerDatabase& db, DateTime now) const {
  const auto countUntil = [&](DateTime time) {
    if (time < first) return std::int64_t(0);
    const std::int64_t next = (time - first).TotalMilliseconds() / period.TotalMilliseconds() + 1;
    return TimeOf(next) <= time ? next + 1 : next;  // a loose one may be early
  };
  const auto until = db.One<DateTime>("SELECT until FROM caughtUp WHERE owner = ?1 AND what = ?2", owner, what);
  const std::int64_t end = countUntil(now);
  std::vector<Beat> due;
  for (std::int64_t number = std::max(countUntil(until.value_or(DateTime())), end - most); number < end; ++number)
    due.push_back({number, TimeOf(number)});
  if (!due.empty()) db.Run("INSERT OR REPLACE INTO caughtUp VALUES (?1, ?2, ?3)", owner, what, now);
  return due;
}
