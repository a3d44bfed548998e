// Texts with places for values, as language files write them: Format("{0} reached level {1}", hero.name, hero.level)
//   {0}     as it is; a broken number with at most seven significant digits
//   {0:00}  at least two digits        {0:n0} 12,345   {0:n2} 12,345.00
//   {0:f2}  two decimals, no commas    {0:p0} 50%      (of 0.5)
//   {0|turn|turns}  the word that fits the number, which is not written
// Halves are rounded to the even neighbour. The text may come from a translator or a machine: a place without a value
// or without sense stays as it is written, a value without a place is left out, and nothing throws.
#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

class FormatValue {
public:
  template <std::integral T>
  FormatValue(T number) : value(static_cast<std::int64_t>(number)) {}
  template <std::floating_point T>
  FormatValue(T number) : value(double(number)) {}
  FormatValue(std::string_view text) : value(text) {}
  FormatValue(const std::string& text) : value(std::string_view(text)) {}
  FormatValue(const char* text) : value(std::string_view(text)) {}

  std::string Text(std::string_view form) const;  // "n0", "00" ...; none or an unknown one: as it is
  FormatValue ForPlayers() const;                 // {0} shows 12,345 or, in German, 12.345

private:
  bool hasMarks = false;
  std::variant<std::int64_t, double, std::string_view> value;
};

std::string FormatValues(std::string_view text, std::span<const FormatValue> values);

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
  if constexpr (sizeof...(Values) == 0) {
    return FormatValues(text, {});
  } else {
    const FormatValue list[] = {FormatValue(values)...};
    return FormatValues(text, list);
  }
}
