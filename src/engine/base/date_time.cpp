#include "engine/base/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace {
using std::chrono::days;
using std::chrono::floor;
using std::chrono::milliseconds;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr std::int64_t kDay = 86'400'000;
constexpr std::int64_t kLatest = 253'402'300'799'999;  // 9999-12-31T23:59:59.999Z
constexpr double kLongestSpan = 10'000 * 366.0 * kDay;

year_month_day CalendarDay(int year, int month, int day) {
  return {std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
}

bool IsRealDate(const DateParts& p) {
  const auto within = [](int value, int low, int high) { return low <= value && value <= high; };
  return within(p.year, 1, 9999) && within(p.month, 1, 12) && within(p.day, 1, DaysInMonth(p.year, p.month)) &&
         within(p.hour, 0, 23) && within(p.minute, 0, 59) && within(p.second, 0, 59) && within(p.millisecond, 0, 999);
}

// ---- reading texts
class TextReader {
public:
  explicit TextReader(const std::string& text) : rest(text) {}
  bool IsAtEnd() const { return rest.empty(); }
  bool Skip(char sign) {
    if (!rest.starts_with(sign)) return false;
    rest.remove_prefix(1);
    return true;
  }
  bool Number(int digits, int& to) {  // exactly so many digits
    if (rest.size() < std::size_t(digits)) return false;
    to = 0;
    for (int i = 0; i < digits; ++i) {
      if (rest[0] < '0' || rest[0] > '9') return false;
      to = to * 10 + rest[0] - '0';
      rest.remove_prefix(1);
    }
    return true;
  }

private:
  std::string_view rest;
};

bool ReadClockTime(TextReader& text, DateParts& parts) {
  if (!text.Number(2, parts.hour) || !text.Skip(':') || !text.Number(2, parts.minute)) return false;
  if (!text.Skip(':')) return true;
  if (!text.Number(2, parts.second)) return false;
  if (!text.Skip('.') && !text.Skip(',')) return true;
  int digit = 0, worth = 100;
  if (!text.Number(1, digit)) return false;
  do {
    parts.millisecond += digit * worth;
    worth /= 10;  // digits finer than a millisecond count nothing
  } while (text.Number(1, digit));
  return true;
}

// "Z", "+02:00", "-0330", "+07"; none at the end of the text
bool ReadZone(TextReader& text, std::optional<TimeSpan>& zone) {
  if (text.IsAtEnd()) return true;
  if (text.Skip('Z') || text.Skip('z')) {
    zone = TimeSpan();
    return text.IsAtEnd();
  }
  const bool isWest = text.Skip('-');
  int hours = 0, minutes = 0;
  if ((!isWest && !text.Skip('+')) || !text.Number(2, hours)) return false;
  if (text.Skip(':') || !text.IsAtEnd())
    if (!text.Number(2, minutes)) return false;
  zone = TimeSpan::OfMinutes((isWest ? -1 : 1) * (hours * 60 + minutes));
  return text.IsAtEnd() && hours < 24 && minutes < 60;
}

DateTime FromLocalTime(const DateParts& p) {
  std::tm local{};
  local.tm_year = p.year - 1900;
  local.tm_mon = p.month - 1;
  local.tm_mday = p.day;
  local.tm_hour = p.hour;
  local.tm_min = p.minute;
  local.tm_sec = p.second;
  local.tm_isdst = -1;
  return DateTime::FromUnixMilliseconds(std::int64_t(std::mktime(&local)) * 1000 + p.millisecond);
}
}  // namespace

TimeSpan TimeSpan::Of(double count, double unit) {
  if (std::isnan(count)) throw std::runtime_error("a span of time needs a number");
  return TimeSpan(std::llround(std::clamp(count * unit, -kLongestSpan, kLongestSpan)));
}

int DaysInMonth(int year, int month) {
  if (month < 1 || month > 12) throw std::runtime_error("no month " + std::to_string(month));
  return int(unsigned(year_month_day(std::chrono::year(year) / int(month) / std::chrono::last).day()));
}

DateTime::DateTime(const DateParts& p) {
  if (!IsRealDate(p))
    throw std::runtime_error("no date " + std::to_string(p.year) + "-" + std::to_string(p.month) + "-" +
                             std::to_string(p.day) + " " + std::to_string(p.hour) + ":" + std::to_string(p.minute));
  const std::int64_t day = sys_days(CalendarDay(p.year, p.month, p.day)).time_since_epoch().count();
  sinceUnix = day * kDay + ((p.hour * 60 + p.minute) * 60 + p.second) * std::int64_t(1000) + p.millisecond;
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t count) {
  DateTime date;
  date.sinceUnix = std::clamp(count, kEarliest, kLatest);
  return date;
}

DateParts DateTime::Parts() const {
  const auto day = floor<days>(milliseconds(sinceUnix));
  const year_month_day date{sys_days(day)};
  const TimeSpan time = TimeSpan::OfMilliseconds(sinceUnix - day.count() * kDay);
  return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), time.Hours(), time.Minutes(),
          time.Seconds(),   time.Milliseconds()};
}

Weekday DateTime::DayOfWeek() const {
  return Weekday(std::chrono::weekday(sys_days(floor<days>(milliseconds(sinceUnix)))).c_encoding());
}
bool DateTime::IsWeekend() const { return DayOfWeek() == Weekday::SATURDAY || DayOfWeek() == Weekday::SUNDAY; }

DateTime DateTime::operator+(TimeSpan span) const {
  std::int64_t sum = 0;
  if (__builtin_add_overflow(sinceUnix, span.TotalMilliseconds(), &sum)) sum = span < TimeSpan() ? kEarliest : kLatest;
  return FromUnixMilliseconds(sum);
}
DateTime DateTime::AddDays(int count) const { return *this + TimeSpan::OfDays(count); }

DateTime DateTime::AddMonths(int count) const {
  DateParts parts = Parts();
  const std::int64_t months = std::int64_t(parts.year) * 12 + parts.month - 1 + count;
  if (months < 12) return DateTime();
  if (months >= 10'000 * 12) return FromUnixMilliseconds(kLatest);
  parts.year = int(months / 12);
  parts.month = int(months % 12) + 1;
  parts.day = std::min(parts.day, DaysInMonth(parts.year, parts.month));
  return parts;
}

DateTime DateTime::StartOfDay() const {
  return FromUnixMilliseconds(floor<days>(milliseconds(sinceUnix)).count() * kDay);
}
DateTime DateTime::StartOfWeek() const { return StartOfDay().AddDays(-(int(DayOfWeek()) + 6) % 7); }
DateTime DateTime::EndOfWeek() const { return StartOfWeek().AddDays(7) - TimeSpan::OfSeconds(1); }
DateTime DateTime::StartOfNextMonth() const { return DateTime(Year(), Month(), 1).AddMonths(1); }

int DateCycle::IndexAt(DateTime date) const {
  return int(std::floor(double((date - start).TotalMilliseconds()) / (double(days) * kDay)));
}

std::optional<DateTime> ParseDateTime(const std::string& text) {
  TextReader reader(text);
  DateParts parts;
  std::optional<TimeSpan> zone;
  if (!reader.Number(4, parts.year) || !reader.Skip('-') || !reader.Number(2, parts.month) || !reader.Skip('-') ||
      !reader.Number(2, parts.day))
    return {};
  if ((reader.Skip('T') || reader.Skip('t') || reader.Skip(' ')) && !ReadClockTime(reader, parts)) return {};
  if (!ReadZone(reader, zone) || !IsRealDate(parts)) return {};
  if (zone) return DateTime(parts) - *zone;
  if (DateTime(parts) == DateTime()) return DateTime();  // "never yet" is the same in every zone
  return FromLocalTime(parts);
}

std::string ToIsoText(DateTime date) {
  const DateParts p = date.Parts();
  char text[40], fraction[8] = "";
  if (p.millisecond) std::snprintf(fraction, sizeof fraction, ".%03d", p.millisecond);
  std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d%sZ", p.year, p.month, p.day, p.hour, p.minute,
                p.second, fraction);
  return text;
}

TimeSpan LocalZone(DateTime date) {
  const std::time_t seconds = floor<std::chrono::seconds>(milliseconds(date.UnixMilliseconds())).count();
  std::tm local{};
  localtime_r(&seconds, &local);
  return TimeSpan::OfSeconds(double(local.tm_gmtoff));
}

DateTime KeyRules<DateTime>::Read(const std::string& text) {
  const auto date = ParseDateTime(text);
  if (!date) WrongJson("needs a date such as 2024-07-01T00:00:00Z");
  return *date;
}
void TypeRules<DateTime>::Read(const Json& from, DateTime& to) {
  std::string text;
  TypeRules<std::string>::Read(from, text);
  to = KeyRules<DateTime>::Read(text);
}
void TypeRules<DateTime>::Write(Json& to, const DateTime& from) { TypeRules<std::string>::Write(to, ToIsoText(from)); }
