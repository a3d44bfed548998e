// Numbers that stand in texts.
//   ReadNumber<float>("0.5")
#pragma once
#include <charconv>
#include <concepts>
#include <optional>
#include <string_view>

std::optional<double> ReadDecimal(std::string_view text);

template <class T>
std::optional<T> ReadNumber(std::string_view text) {  // none unless the whole text is one
  if constexpr (std::floating_point<T>) {
    const std::optional<double> number = ReadDecimal(text);
    return number ? std::optional(T(*number)) : std::nullopt;
  } else {
    T number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
  }
}
