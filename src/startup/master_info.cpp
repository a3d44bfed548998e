#include "startup/master_info.h"

#include <optional>

#include "engine/base/device_clock.h"
#include "engine/base/format.h"

namespace {
struct Anchor {
  DateTime time;
  TimeSpan uptime;  // when that was
};
std::optional<Anchor> anchor;
}  // namespace

bool MasterInfo::IsFetchedData() { return anchor.has_value(); }

DateTime MasterInfo::GetCurrentDateTime() {
  return anchor ? anchor->time + (DeviceUptime() - anchor->uptime) : DeviceNow();
}

void MasterInfo::SetServerTime(DateTime time) {
  if (!anchor || time > anchor->time) anchor = {time, DeviceUptime()};
}

void MasterInfo::Forget() { anchor.reset(); }

std::string MasterInfo::GetWeekRangeString(DateTime date) {
  const DateParts monday = date.StartOfWeek().Parts(), sunday = date.EndOfWeek().Parts();
  return Format("{0:00}{1:00}{2:00}{3:00}{4}", monday.day, monday.month, sunday.day, sunday.month, sunday.year);
}

std::string MasterInfo::GetPreviousWeekRangeString() { return GetWeekRangeString(GetCurrentDateTime().AddDays(-7)); }

TimeSpan MasterInfo::GetWeekTimeLeft() {
  const DateTime now = GetCurrentDateTime();
  return now.EndOfWeek() - now;
}

TimeSpan MasterInfo::GetMonthTimeLeft() {
  const DateTime now = GetCurrentDateTime();
  return now.StartOfNextMonth() - now;
}
