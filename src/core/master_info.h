// The game's clock. Every date decision asks it and never the device: the server's time, once it has come, goes on by
// itself, whatever the player sets in the device's settings.
//   if (!MasterInfo::IsFetchedData()) return;      MasterInfo::GetCurrentDateTime() < timeExpired
// Until it has come, the device's date is shown. What is dated, sold for a time or grows by the hour waits.
#pragma once
#include <optional>

#include "core/ids/services.h"
#include "engine/base/date_time.h"

struct MasterInfoResponse {
  DateTime dateTime;  // a server's, in UTC
  FIELDS(dateTime)
};

class MasterInfo {
public:
  static bool IsFetchedData() { return Response().has_value(); }  // a server's time is known
  static const std::optional<MasterInfoResponse>& Response();     // from which the clock goes on
  static DateTime GetCurrentDateTime();                           // in UTC; the device's until a server's is known

  static std::string GetWeekRangeString(DateTime date);  // names the week, Monday to Sunday: "130519052024"
  // Not used yet, as the next.
  static std::string GetCurrentWeekRangeString() { return GetWeekRangeString(GetCurrentDateTime()); }
  static std::string GetPreviousWeekRangeString();
  static TimeSpan GetWeekTimeLeft();  // to Sunday 23:59:59
  static TimeSpan GetMonthTimeLeft();

  static inline bool isWaitingResponse = false;  // the server is being asked for its time
  static bool IsDate(DateTime time);             // a phone that says less than 2021 has lost it
  // The server's answer. The clock only moves forward: an older one changes nothing, nor does what is no date.
  static void SetServerTime(DateTime time);
  static void Forget();  // as before the first answer

  // Whether the server still wants this version of the game. It says below which one that ends.
  static AppStatus GetAppStatus();
  static inline int shouldUpdateVersion = 0, forceUpdateVersion = 0;
};
