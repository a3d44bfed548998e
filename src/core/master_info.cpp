#include "core/master_info.h"

#include "core/game_config.h"
#include "engine/base/device_clock.h"

namespace {
std::optional<MasterInfoResponse> response;
TimeSpan timeFetchedData;  // the device's uptime when it came
}  // namespace

const std::optional<MasterInfoResponse>& MasterInfo::Response() { return response; }

DateTime MasterInfo::GetCurrentDateTime() {
  return response ? response->dateTime + (DeviceUptime() - timeFetchedData) : DeviceNow();
}

bool MasterInfo::IsDate(DateTime time) { return time >= DateTime(2021, 1, 1); }  // seasons and events began later

void MasterInfo::SetServerTime(DateTime time) {
  if (!IsDate(time) || (response && time <= response->dateTime)) return;
  response = {time};
  timeFetchedData = DeviceUptime();
}

void MasterInfo::Forget() {
  response.reset();
  isWaitingResponse = false;
}

AppStatus MasterInfo::GetAppStatus() {
  const int version = GameConfig::Instance()->version;
  if (version < forceUpdateVersion) return AppStatus::FORCE_UPDATE;
  return version < shouldUpdateVersion ? AppStatus::SHOULD_UPDATE : AppStatus::NORMAL;
}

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
