// Any value as the text that stands there: for what is only handed on.
#pragma once
#include "engine/base/type_rules.h"

struct JsonPart {
  std::string text = "null";
};
template <>
struct TypeRules<JsonPart> {
  static void Read(const Json& from, JsonPart& to);
  static void Write(Json& to, const JsonPart& from);
};
