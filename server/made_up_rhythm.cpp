#include <algorithm>

#include "made_up_deeds.h"

std::vector<MadeUpRhythm::Beat> MadeUpRhythm::TakeDue(ServerDatabase& db, DateTime now) const {
  const auto countUntil = [&](DateTime time) {
    return time < first ? 0 : (time - first).TotalMilliseconds() / period.TotalMilliseconds() + 1;
  };
  const auto until = db.One<DateTime>("SELECT until FROM caughtUp WHERE owner = ?1 AND what = ?2", owner, what);
  const std::int64_t end = countUntil(now);
  std::vector<Beat> due;
  for (std::int64_t number = std::max(countUntil(until.value_or(DateTime())), end - most); number < end; ++number)
    due.push_back({number, first + TimeSpan::OfMilliseconds(number * period.TotalMilliseconds())});
  if (!due.empty()) db.Run("INSERT OR REPLACE INTO caughtUp VALUES (?1, ?2, ?3)", owner, what, now);
  return due;
}
