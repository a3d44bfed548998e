/*
 * Names arena seasons by their index and their first and last day.
 */
#include "startup/platform/db_arena.h"

#include "startup/master_info.h"

std::string DBArena::GetSeasonString(DateTime date) {
  const int index = seasons.IndexAt(date);
  // One second before the next start falls on the last day itself: season 1 runs from 5 to 18
  // April 2021, "01-050418042021".
  const DateTime first = seasons.StartOf(index), last = seasons.StartOf(index + 1) - TimeSpan::OfSeconds(1);
  return Format("{5:00}-{0:00}{1:00}{2:00}{3:00}{4}", first.Day(), first.Month(), last.Day(), last.Month(), last.Year(),
                index);
}
std::string DBArena::GetCurrentSeasonString() { return GetSeasonString(MasterInfo::GetCurrentDateTime()); }
