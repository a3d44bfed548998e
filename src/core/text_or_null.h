// A text that saves hold as null while it is empty.
#pragma once
#include "engine/base/type_rules.h"

struct TextOrNull : std::string {
  TextOrNull() = default;
  TextOrNull(const char* text) : std::string(text) {}
  using std::string::operator=;
};

template <>
struct TypeRules<TextOrNull> {
  static void Read(const Json& from, TextOrNull& to) { TypeRules<std::string>::Read(from, to); }
  static void Write(Json& to, const TextOrNull& from) {
    if (!from.empty()) TypeRules<std::string>::Write(to, from);
  }
};
