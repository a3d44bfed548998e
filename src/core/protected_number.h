// Numbers of the player's records. Memory holds them masked, so that nobody finds his gold by searching for the number
// on the screen. Everywhere else they are plain numbers: in formulas, texts and files.
//   ProtectedInt gold;  FIELDS(gold)        gold += 50;        Format("{0:n0}", gold)
// What may not fit is converted on purpose: ProtectedInt(2.5) is 2, ProtectedInt(3'000'000'000) throws.
#pragma once
#include <bit>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/base/format.h"
#include "engine/base/number_text.h"
#include "engine/base/type_rules.h"

struct ProtectedConst {  // drawn for each run, before its first protected number
  static std::int32_t XOR_INT();
  static std::int64_t XOR_LONG();
};

template <class T>
class ProtectedNumber {
public:
  ProtectedNumber() : ProtectedNumber(T()) {}
  template <class Number>
    requires std::is_arithmetic_v<Number>
  explicit(!std::is_same_v<std::common_type_t<T, Number>, T>) ProtectedNumber(Number number)
      : masked(std::bit_cast<Bits>(Fitting(number)) ^ Mask()) {}

  operator T() const { return std::bit_cast<T>(masked ^ Mask()); }
  operator FormatValue() const { return T(*this); }

  // Sums stop at the largest and the smallest number: a rich player never wakes up in debt.
  ProtectedNumber& operator+=(T amount) { return *this = Sum(*this, amount); }
  ProtectedNumber& operator-=(T amount) { return *this = Difference(*this, amount); }
  ProtectedNumber& operator++() { return *this += 1; }

private:
  using Bits = std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>;
  using Limits = std::numeric_limits<T>;

  static Bits Mask() {
    if constexpr (sizeof(T) == 4)
      return Bits(ProtectedConst::XOR_INT());
    else
      return Bits(ProtectedConst::XOR_LONG());
  }

  template <class Number>
  static T Fitting(Number number) {
    if constexpr (std::is_integral_v<T> && std::is_floating_point_v<Number>) {
      const Number whole = std::nearbyint(number);  // halves go to the even neighbour
      constexpr Number kEnd = Number(1ull << (Limits::digits - 1)) * 2;
      if (!(whole >= -kEnd && whole < kEnd)) throw std::overflow_error("too large for a protected number");
      return T(whole);
    } else {
      if constexpr (std::is_integral_v<T> && !std::is_same_v<Number, bool>)
        if (!std::in_range<T>(number)) throw std::overflow_error("too large for a protected number");
      return T(number);
    }
  }

  static T Sum(T a, T b) {
    T sum{};
    if constexpr (std::is_floating_point_v<T>)
      sum = a + b;
    else if (__builtin_add_overflow(a, b, &sum))
      sum = b > 0 ? Limits::max() : Limits::min();
    return sum;
  }
  static T Difference(T a, T b) {
    T difference{};
    if constexpr (std::is_floating_point_v<T>)
      difference = a - b;
    else if (__builtin_sub_overflow(a, b, &difference))
      difference = b < 0 ? Limits::max() : Limits::min();
    return difference;
  }

  Bits masked;
};

using ProtectedInt = ProtectedNumber<int>;
using ProtectedLong = ProtectedNumber<std::int64_t>;
using ProtectedFloat = ProtectedNumber<float>;
using ProtectedDouble = ProtectedNumber<double>;

template <class T>
struct TypeRules<ProtectedNumber<T>> {
  static void Read(const Json& from, ProtectedNumber<T>& to) {
    T number{};
    if (const std::string* text = JsonText(from))  // old saves and the server write "12" too
      number = ReadNumber<T>(*text).value_or(0);
    else
      TypeRules<T>::Read(from, number);
    to = number;
  }
  static void Write(Json& to, const ProtectedNumber<T>& from) { TypeRules<T>::Write(to, from); }
};
