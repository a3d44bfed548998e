/*
 * Fills the places of a text with values. FormatValues copies what stands outside the braces and
 * hands each place to AppendPlace, which picks a value by index and lets FormatValue::Text write
 * it in the wanted form. Text chooses between a word, padded digits, fixed decimals and the plain
 * form.
 */
#include "engine/base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/base/number_marks.h"

namespace {
constexpr int kMostDigits = 20;
constexpr double kMany = 100;  // whose word form goes with a text

std::string Fixed(double number, int decimals) {
  char digits[400];  // the largest double has 309 digits
  std::snprintf(digits, sizeof digits, "%.*f", decimals, number);
  const bool isZero = std::string_view(digits).find_first_of("123456789") == std::string_view::npos;
  // Drops the sign of a rounded zero: -0.004 with two decimals gives 0.00, not -0.00.
  return digits[0] == '-' && isZero ? digits + 1 : digits;
}

std::string Plain(double number) {
  char digits[40];
  std::snprintf(digits, sizeof digits, "%.7g", number);
  const bool isReadable = std::string_view(digits).find('e') == std::string_view::npos;
  // %.7g turns to an exponent from 10 million up and below 0.0001; then 12000000 is written out
  // and 0.00001 becomes 0. Zero goes through Fixed as well, to lose a minus.
  return isReadable && number != 0 ? digits : Fixed(number, 0);  // nobody wants to read 1.2e+07 gold
}

std::string WithCommas(std::string digits) {
  const std::size_t first = digits.starts_with('-') ? 1 : 0;
  // Steps left from the point, or from the end without one: -1234567.5 becomes -1234,567.5, then
  // -1,234,567.5. Counting from `first` keeps -123 from becoming -,123.
  for (std::size_t at = std::min(digits.find('.'), digits.size()); at > first + 3;) digits.insert(at -= 3, 1, ',');
  return digits;
}

std::string WithZeros(std::string digits, std::size_t least) {
  const std::size_t first = digits.starts_with('-') ? 1 : 0;
  const std::size_t count = digits.size() - first;
  if (count < least) digits.insert(first, least - count, '0');
  return digits;
}

// How many decimals "n2" asks for, -1 when this is no such form.
int DecimalsOf(std::string_view form) {
  if (form.size() == 1) return 2;
  int decimals = -1;
  const char* end = form.data() + form.size();
  // All that follows the letter must be a number: n2x gives -1, n99 gives 20. A number too large
  // for an int leaves decimals at -1.
  return std::from_chars(form.data() + 1, end, decimals).ptr == end && decimals >= 0 ? std::min(decimals, kMostDigits)
                                                                                     : -1;
}

std::string_view Trimmed(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  return text;
}

// What stands between the braces: "0", "1:n0". Machines like to put blanks in.
bool AppendPlace(std::string& result, std::string_view place, std::span<const FormatValue> values) {
  const std::size_t colon = std::min(place.find_first_of(":|"), place.size());
  const std::string_view number = Trimmed(place.substr(0, colon));
  std::size_t index = 0;
  const char *start = number.data(), *end = start + number.size();
  const auto [stop, error] = std::from_chars(start, end, index);
  // Nothing has been appended yet, so the caller can still write the place out as it stands.
  if (error != std::errc() || stop != end || index >= values.size()) return false;
  const bool hasForm = colon < place.size() && place[colon] == ':';
  // A form after a colon goes on without the colon, but a word form keeps its bar, since Text
  // knows it by that. Without either the form is empty.
  const std::string shown = values[index].Text(hasForm ? Trimmed(place.substr(colon + 1)) : place.substr(colon));
  FitArticle(result, shown);
  result += shown;
  return true;
}
}  // namespace

std::string FormatValue::Text(std::string_view form) const {
  const bool wantsWord = form.starts_with('|');
  const auto* text = std::get_if<std::string_view>(&value);
  if (text && !wantsWord) return std::string(*text);
  const auto* whole = std::get_if<std::int64_t>(&value);
  // A text in which NumberIn finds nothing counts as kMany.
  const double number = text ? NumberIn(*text).value_or(kMany) : whole ? double(*whole) : std::get<double>(value);
  if (wantsWord) return FittingForm(form.substr(1), number);
  if (!std::isfinite(number)) return "-";

  const auto rounded = [&](int decimals) {  // whole numbers keep all their digits
    // An int64 above 2^53 would lose digits on its way through double.
    return whole && decimals == 0 ? std::to_string(*whole) : Fixed(number, decimals);
  };
  if (!form.empty() && form.find_first_not_of('0') == std::string_view::npos)
    return WithZeros(rounded(0), std::min<std::size_t>(form.size(), kMostDigits));
  if (const int decimals = form.empty() ? -1 : DecimalsOf(form); decimals >= 0) {
    if (form[0] == 'n' || form[0] == 'N') return WithOwnMarks(WithCommas(rounded(decimals)));
    if (form[0] == 'f' || form[0] == 'F') return WithOwnMarks(rounded(decimals));
    // Takes the double even for whole numbers: 1 with p0 gives 100%.
    if (form[0] == 'p' || form[0] == 'P') return WithOwnMarks(WithCommas(Fixed(number * 100, decimals)) + "%");
  }
  const std::string plain = whole ? std::to_string(*whole) : Plain(number);
  return hasMarks ? WithOwnMarks(WithCommas(plain)) : plain;
}

FormatValue FormatValue::ForPlayers() const {
  FormatValue marked = *this;
  marked.hasMarks = true;
  return marked;
}

std::string FormatValues(std::string_view text, std::span<const FormatValue> values) {
  std::string result;
  while (!text.empty()) {
    const std::size_t open = std::min(text.find('{'), text.size());
    result += text.substr(0, open);
    text.remove_prefix(open);
    const std::size_t close = text.find('}');
    // The text begins with the opening brace here unless it is empty, so a found `close` is at
    // least 1 and the subtraction can't wrap.
    if (close != std::string_view::npos && AppendPlace(result, text.substr(1, close - 1), values)) {
      text.remove_prefix(close + 1);
    } else if (!text.empty()) {
      // Only the brace is passed over, so a place further on still counts: in "{a {0}" the {0} is
      // filled.
      result += '{';
      text.remove_prefix(1);
    }
  }
  return result;
}
