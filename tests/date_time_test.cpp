#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/device_clock.h"
#include "engine/base/json_text.h"

namespace {
// The device stands in this zone while one lives.
class InZone {
public:
  explicit InZone(const char* name) {
    if (const char* zone = std::getenv("TZ")) before = zone;
    setenv("TZ", name, 1);
    tzset();
  }
  ~InZone() {
    before ? setenv("TZ", before->c_str(), 1) : unsetenv("TZ");
    tzset();
  }

private:
  std::optional<std::string> before;
};

std::string Iso(const std::string& text) {
  const auto date = ParseDateTime(text);
  return date ? ToIsoText(*date) : "none";
}

struct Gifts {
  DateTime last, next;
  OrderedMap<DateTime, int> daily;
  FIELDS(last, next, daily)
};

TEST(DateTime, ReadsEveryCommonWayToWriteADate) {
  const InZone bangkok("<+07>-7");
  const std::pair<const char*, const char*> cases[] = {
      {"2024-07-01T00:00:05Z", "2024-07-01T00:00:05Z"},
      {"2024-07-01T00:00:05.2Z", "2024-07-01T00:00:05.200Z"},
      {"2024-07-01T00:00:05.1239999Z", "2024-07-01T00:00:05.123Z"},
      {"2024-07-01T02:00:00+02:00", "2024-07-01T00:00:00Z"},
      {"2024-07-01 02:00-0330", "2024-07-01T05:30:00Z"},
      {"2024-07-01T00:00:00", "2024-06-30T17:00:00Z"},  // the device's own time
      {"2024-07-01", "2024-06-30T17:00:00Z"},
      {"0001-01-01T00:00:00", "0001-01-01T00:00:00Z"},
      {"0001-01-01T00:00:00+05:00", "0001-01-01T00:00:00Z"},
      {"9999-12-31T23:59:59.999Z", "9999-12-31T23:59:59.999Z"},
      {"2024-02-30T00:00:00Z", "none"},
      {"2024-07-01T24:00:00Z", "none"},
      {"2024-07-01T00:00:00Zulu", "none"},
      {"2024-07-01T00:00:00.Z", "none"},
      {"2024-07-01T00:00:00+2", "none"},
      {"2024-7-1", "none"},
      {"", "none"}};
  for (const auto& [text, expected] : cases) EXPECT_EQ(Iso(text), expected) << text;
}

TEST(DateTime, LocalTimeFollowsSummerTime) {
  const InZone berlin("CET-1CEST,M3.5.0,M10.5.0/3");
  EXPECT_EQ(Iso("2024-01-15T12:00:00"), "2024-01-15T11:00:00Z");
  EXPECT_EQ(Iso("2024-07-15T12:00:00"), "2024-07-15T10:00:00Z");
  EXPECT_EQ(LocalZone(DateTime(2024, 7, 15)).Hours(), 2);
}

TEST(DateTime, RecordsReadBackExactly) {
  const InZone newYork("EST5EDT");
  Gifts gifts;
  gifts.next = DateTime(DateParts{2024, 2, 29, 23, 59, 59, 7});
  gifts.daily[gifts.next.StartOfDay()] = 3;
  const std::string text = ToText(gifts);
  EXPECT_EQ(text,
            R"({"last":"0001-01-01T00:00:00Z","next":"2024-02-29T23:59:59.007Z","daily":{"2024-02-29T00:00:00Z":3}})");
  const Gifts read = FromText<Gifts>(text, "gifts", Reading::CONTENT);
  EXPECT_EQ(read.last, DateTime());
  EXPECT_EQ(read.next, gifts.next);
  EXPECT_EQ(read.daily.at(DateTime(2024, 2, 29)), 3);
  EXPECT_THROW(FromText<Gifts>(R"({"last":"yesterday"})"), std::runtime_error);
}

TEST(DateTime, EveryDayOfTheCalendarFollowsTheOneBefore) {
  DateParts before{0, 12, 31};
  int weekday = int(Weekday::SUNDAY);
  for (DateTime date; date.Year() < 9999; date = date.AddDays(1)) {
    const DateParts now = date.Parts();
    const bool isNextDay = now.day == before.day + 1 && now.month == before.month;
    const bool isNextMonth = now.day == 1 && (before.year == 0 || before.day == DaysInMonth(before.year, before.month));
    weekday = (weekday + 1) % 7;
    ASSERT_TRUE(isNextDay || isNextMonth) << ToIsoText(date);
    ASSERT_EQ(int(date.DayOfWeek()), weekday) << ToIsoText(date);
    ASSERT_EQ(DateTime(now), date);
    before = now;
  }
}

TEST(DateTime, SumsStayInTheCalendar) {
  EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(1), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(-11), DateTime(2023, 2, 28));
  EXPECT_EQ(DateTime().AddDays(-1), DateTime());
  EXPECT_EQ(DateTime().AddMonths(-1), DateTime());
  EXPECT_EQ((DateTime(2024, 1, 1) + TimeSpan::OfDays(1e300)).Year(), 9999);
  EXPECT_EQ((DateTime(2024, 1, 1) + TimeSpan::OfMilliseconds(INT64_MAX)).Year(), 9999);
  EXPECT_THROW(DateTime(2023, 2, 29), std::runtime_error);
}

TEST(DateTime, CountdownsShowTheirParts) {
  const TimeSpan span = DateTime(DateParts{2024, 3, 1, 3, 15, 7, 500}) - DateTime(2024, 2, 28);
  EXPECT_EQ(span.Days(), 2);
  EXPECT_EQ(span.Hours(), 3);
  EXPECT_EQ(span.Minutes(), 15);
  EXPECT_EQ(span.Seconds(), 7);
  EXPECT_DOUBLE_EQ(span.TotalSeconds(), 2 * 86400 + 3 * 3600 + 15 * 60 + 7.5);
  EXPECT_EQ((DateTime(2024, 2, 28) - DateTime(2024, 3, 1)).TotalDays(), -2);
}

TEST(Calendar, WeeksBeginOnMonday) {
  const DateTime lastSecond = *ParseDateTime("2024-05-19T23:59:59Z");
  for (int day = 13; day <= 19; ++day) {
    const DateTime noon(DateParts{2024, 5, day, 12});
    EXPECT_EQ(noon.StartOfWeek(), DateTime(2024, 5, 13));
    EXPECT_EQ(noon.EndOfWeek(), lastSecond);
    EXPECT_EQ(noon.IsWeekend(), day >= 18);
  }
  EXPECT_EQ(DateTime(2024, 12, 31).StartOfNextMonth(), DateTime(2025, 1, 1));
}

TEST(Calendar, CyclesCountFromTheirStart) {
  const DateCycle seasons{DateTime(2021, 3, 22), 14};
  EXPECT_EQ(seasons.IndexAt(DateTime(2021, 3, 22)), 0);
  EXPECT_EQ(seasons.IndexAt(DateTime(2021, 4, 5) - TimeSpan::OfMilliseconds(1)), 0);
  EXPECT_EQ(seasons.IndexAt(DateTime(2021, 4, 5)), 1);
  EXPECT_EQ(seasons.IndexAt(DateTime(2021, 3, 21)), -1);
  EXPECT_EQ(seasons.StartOf(1), DateTime(2021, 4, 5));
}

TEST(DeviceClock, MovesOnlyAsAPlaythroughSays) {
  const TimeSpan uptime = DeviceUptime();
  SetDeviceClock(DateTime(2024, 7, 1));
  PassDeviceTime(TimeSpan::OfHours(8));
  EXPECT_EQ(ToIsoText(DeviceNow()), "2024-07-01T08:00:00Z");
  SetDeviceClock(DateTime(2020, 1, 1));  // the player turns the date back
  EXPECT_GE(DeviceUptime() - uptime, TimeSpan::OfHours(8));
  UseRealDeviceClock();
  EXPECT_GT(DeviceNow(), DateTime(2025, 1, 1));
}
}  // namespace
