#include "core/shown_numbers.h"

#include <cmath>

#include "core/localize_manager.h"
#include "engine/base/color.h"
#include "engine/base/format.h"
#include "engine/base/number_marks.h"

std::string ToStringRate(float fraction, ColorText color) {
  const double percent = std::round(double(fraction) * 1e6) / 1e4;  // a sum of floats is often a hair off
  const std::string text = WithOwnMarks(Format("{0}%", percent));
  if (color == ColorText::NONE) return text;
  return Format("<color=#{0}>{1}</color>", GetColorHexCode(color == ColorText::WHITE ? "white" : "moss"), text);
}

std::string GetColorHexCode(const std::string& color) {
  const Color named = Color::Named(color);
  std::string digits;
  for (const float share : {named.r, named.g, named.b}) {
    const int byte = int(share * 255 + .5f);
    for (const int digit : {byte / 16, byte % 16}) digits += "0123456789ABCDEF"[digit];
  }
  return digits;
}

namespace {
// 12.35M, but 12,3 Mio. and 123 Mio.: beside a word there is room for three digits.
std::string InUnits(float count, std::string_view unit) {
  const bool isWord = unit.starts_with("\u00A0");
  const char* form = !isWord || count < 10 ? "{0:f2}{1}" : count < 100 ? "{0:f1}{1}" : "{0:f0}{1}";
  return Format(form, count, std::string(unit));
}
}  // namespace

std::string ToShortString(std::int64_t number) {
  if (number < 1'000'000) return Format("{0:n0}", number);
  const ShortUnits& units = OwnShortUnits();
  if (number >= units.sizeOfHuge) return InUnits(float(number) / float(units.sizeOfHuge), units.huge);
  if (number % units.sizeOfLarge < 10'000) return Format("{0}{1}", number / units.sizeOfLarge, units.large);
  return InUnits(float(number) / float(units.sizeOfLarge), units.large);
}

std::string ToRomanNumeral(int number) {
  constexpr const char* kNumerals[] = {"I", "II", "III", "IV", "V", "VI"};
  return number >= 1 && number <= int(std::size(kNumerals)) ? kNumerals[number - 1] : "";
}

std::string GetFormattedTimerShort(TimeSpan span) {
  return Format("{0:00}:{1:00}:{2:00}", span.Days() * 24 + span.Hours(), span.Minutes(), span.Seconds());
}

std::string GetFormattedTimerLong(TimeSpan span) {
  const int days = span.Days(), hours = span.Hours(), minutes = span.Minutes();
  if (days < 0) return "";
  if (days > 0) {
    const bool isOneDay = days == 1, isOneHour = hours == 1;
    if (isOneDay) return Localize(isOneHour ? "{0} Day {1} Hour" : "{0} Day {1} Hours", days, hours);
    return Localize(isOneHour ? "{0} Days {1} Hour" : "{0} Days {1} Hours", days, hours);
  }
  if (hours > 0) return Localize(hours == 1 ? "{0} Hour" : "{0} Hours", hours);
  return Localize(minutes == 1 ? "{0} Minute" : "{0} Minutes", minutes);
}

std::string TimeAgo(TimeSpan passed) {
  if (passed.Days() > 0) return Localize("{0}d ago", passed.Days());
  if (passed.Hours() > 0) return Localize("{0}h ago", passed.Hours());
  if (passed.Minutes() > 0) return Localize("{0}m ago", passed.Minutes());
  return passed.Seconds() > 0 ? Localize("{0}s ago", passed.Seconds()) : "";
}

std::string ToStringTimer(TimeSpan span) {
  if (span.Hours() <= 0) return Format("{0:00}:{1:00}", span.Minutes(), span.Seconds());
  return Format("{0:00}:{1:00}:{2:00}", span.Hours(), span.Minutes(), span.Seconds());
}

std::string ToStringTimerTwo(TimeSpan span) {
  if (span.Days() > 0) return Localize("{0:00}d {1:00}h", span.Days(), span.Hours());
  if (span.Hours() > 0) return Localize("{0:00}h {1:00}m", span.Hours(), span.Minutes());
  return Localize("{0:00}m {1:00}s", span.Minutes(), span.Seconds());
}

std::string ToStringDDMMYYYY(DateTime date) {
  const DateParts parts = date.Parts();
  return Format("{0:00}/{1:00}/{2:0000}", parts.day, parts.month, parts.year);
}
