// Dates and spans of time, in milliseconds, from year 1 to 9999, always in UTC. Files hold them as ISO 8601.
//   DateTime now = DeviceNow();
//   if (now - lastGift >= TimeSpan::OfHours(8)) ...      now.StartOfDay() + TimeSpan::OfDays(1)
//   struct Save { DateTime lastGift;  FIELDS(lastGift) };   // "2024-07-01T00:00:05.250Z"
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/type_rules.h"

class TimeSpan {
public:
  constexpr TimeSpan() = default;
  static constexpr TimeSpan OfMilliseconds(std::int64_t count) { return TimeSpan(count); }
  static TimeSpan OfSeconds(double count) { return Of(count, 1000); }
  static TimeSpan OfMinutes(double count) { return Of(count, 60'000); }
  static TimeSpan OfHours(double count) { return Of(count, 3'600'000); }
  static TimeSpan OfDays(double count) { return Of(count, 86'400'000); }

  // The whole span in one unit.
  constexpr std::int64_t TotalMilliseconds() const { return count; }
  constexpr double TotalSeconds() const { return double(count) / 1000; }
  constexpr double TotalMinutes() const { return double(count) / 60'000; }
  constexpr double TotalHours() const { return double(count) / 3'600'000; }
  constexpr double TotalDays() const { return double(count) / 86'400'000; }

  // Its parts, as a countdown shows them: 2 days 03:15:07. All are negative in a negative span.
  constexpr int Days() const { return int(count / 86'400'000); }
  constexpr int Hours() const { return int(count / 3'600'000 % 24); }
  constexpr int Minutes() const { return int(count / 60'000 % 60); }
  constexpr int Seconds() const { return int(count / 1000 % 60); }
  constexpr int Milliseconds() const { return int(count % 1000); }

  constexpr TimeSpan operator-() const { return TimeSpan(-count); }
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(count + other.count); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(count - other.count); }
  constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

private:
  explicit constexpr TimeSpan(std::int64_t milliseconds) : count(milliseconds) {}
  static TimeSpan Of(double count, double unit);  // at most ten thousand years
  std::int64_t count = 0;
};

enum class Weekday { SUNDAY, MONDAY, TUESDAY, WEDNESDAY, THURSDAY, FRIDAY, SATURDAY };

struct DateParts {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
};

// Sums stop at the first and the last date instead of leaving the calendar.
class DateTime {
public:
  constexpr DateTime() = default;    // the earliest date, which stands for "never yet"
  DateTime(const DateParts& parts);  // throws for a date that no calendar has
  DateTime(int year, int month, int day) : DateTime(DateParts{year, month, day}) {}
  static DateTime FromUnixMilliseconds(std::int64_t count);
  std::int64_t UnixMilliseconds() const { return sinceUnix; }

  DateParts Parts() const;
  int Year() const { return Parts().year; }
  int Month() const { return Parts().month; }
  int Day() const { return Parts().day; }
  Weekday DayOfWeek() const;
  bool IsWeekend() const;

  DateTime AddDays(int count) const;
  DateTime AddMonths(int count) const;  // 31 January and a month is the last day of February
  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(DateTime other) const { return TimeSpan::OfMilliseconds(sinceUnix - other.sinceUnix); }
  auto operator<=>(const DateTime&) const = default;

  DateTime StartOfDay() const;
  DateTime StartOfWeek() const;  // Monday 00:00
  DateTime EndOfWeek() const;    // Sunday 23:59:59
  DateTime StartOfNextMonth() const;

private:
  static constexpr std::int64_t kEarliest = -62'135'596'800'000;  // 0001-01-01T00:00:00Z
  std::int64_t sinceUnix = kEarliest;                             // milliseconds
};

int DaysInMonth(int year, int month);

// Reads "2024-07-01", "2024-07-01T00:00:05.250Z", "2024-07-01 02:00+02:00". Without a zone it is the device's local
// time.
std::optional<DateTime> ParseDateTime(const std::string& text);
std::string ToIsoText(DateTime date);

// What the device's own zone adds to UTC at that moment.
TimeSpan LocalZone(DateTime date);

// Seasons of a fixed length in a row, counted from 0.
//   const DateCycle arenaSeasons{DateTime(2021, 3, 22), 14};
struct DateCycle {
  DateTime start;
  int days = 1;

  int IndexAt(DateTime date) const;  // below 0 before the start
  DateTime StartOf(int index) const { return start + TimeSpan::OfDays(double(index) * days); }
};

template <>
struct TypeRules<DateTime> {
  static void Read(const Json& from, DateTime& to);
  static void Write(Json& to, const DateTime& from);
};
template <>
struct KeyRules<DateTime> {
  static DateTime Read(const std::string& text);
  static std::string Write(DateTime key) { return ToIsoText(key); }
};
