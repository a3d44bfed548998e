#include "engine/base/number_text.h"

#include <cmath>
#include <cstdlib>
#include <string>

// Not every C++ library has from_chars for these.
std::optional<double> ReadDecimal(std::string_view text) {
  const bool mayBeOne = text.find_first_not_of("0123456789.eE+-") == text.npos && !text.starts_with('+');
  if (text.empty() || !mayBeOne) return {};
  const std::string whole(text);
  char* end = nullptr;
  const double number = std::strtod(whole.c_str(), &end);
  return end == whole.c_str() + whole.size() && std::isfinite(number) ? std::optional(number) : std::nullopt;
}
