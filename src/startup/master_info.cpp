#include "startup/master_info.h"

#include <optional>

#include "core/debug_custom.h"
#include "core/game_config.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"

namespace {
struct Anchor {
  DateTime time;
  TimeSpan uptime;  // when that was
};
std::optional<Anchor> anchor;
bool isWaitingResponse = false;
}  // namespace

bool MasterInfo::IsFetchedData() { return anchor.has_value(); }

DateTime MasterInfo::GetCurrentDateTime() {
  return anchor ? anchor->time + (DeviceUptime() - anchor->uptime) : DeviceNow();
}

void MasterInfo::SetServerTime(DateTime time) {
  if (!anchor || time > anchor->time) anchor = {time, DeviceUptime()};
}

void MasterInfo::Forget() {
  anchor.reset();
  isWaitingResponse = false;
}

void MasterInfo::GetData() {
  const Ref<DBService> server = DBService::Instance();
  if (!server || anchor || isWaitingResponse) return;
  isWaitingResponse = true;
  server->dbUtility.GetTime([asked = DeviceUptime()](const ServerAnswer& answer) {
    isWaitingResponse = false;
    const std::optional<DateTime> time = answer.IsSuccess() ? ParseDateTime(answer.body) : std::nullopt;
    if (!time) return DebugCustom::LogWarning("DBUtility get time error");
    SetServerTime(*time);
    const double delay = (DeviceUptime() - asked).TotalSeconds();
    DebugCustom::Log(
        Format("[TIME] Response={0}, Delay={1}, Now={2}", answer.body, delay, ToIsoText(GetCurrentDateTime())));
  });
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
