// Enumerations that know the names of their values.
//   ENUM(Tier, R, SR, SSR = 7)      Tier::SSR, NameOf(Tier::SSR) == "SSR", ValueOf<Tier>("SR")
#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#define ENUM(Name, ...)                                                               \
  enum class Name : int { __VA_ARGS__ };                                              \
  [[maybe_unused]] inline const EnumNames& NamesOf(Name) {                            \
    static const EnumNames names(#Name, #__VA_ARGS__, [] { EnumValue __VA_ARGS__; }); \
    return names;                                                                     \
  }

// ENUM declares one of these for every enumerator; they count as the compiler does.
struct [[maybe_unused]] EnumValue {
  int value;
  EnumValue();
  EnumValue(int explicitValue);
  operator int() const { return value; }
};

class EnumNames {
public:
  EnumNames(const char* type, const char* list, void (*declareValues)());
  const std::string& Name(int value) const;  // throws for a number without a name
  int Value(std::string_view name) const;    // throws for an unknown name
  bool Has(int value) const;
  const std::string& Type() const { return type; }
  const std::vector<std::pair<int, std::string>>& All() const { return all; }  // in the order of the list

private:
  std::string type;
  std::vector<std::pair<int, std::string>> all;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
  { NamesOf(e) } -> std::same_as<const EnumNames&>;
};

template <NamedEnum E>
const std::string& NameOf(E value) {
  return NamesOf(value).Name(int(value));
}

template <NamedEnum E>
E ValueOf(std::string_view name) {
  return E(NamesOf(E()).Value(name));
}
