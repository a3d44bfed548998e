#include "engine/base/json_values.h"

#include <nlohmann/json.hpp>

#include "engine/base/json_parse.h"

std::optional<std::string> JsonAt(const std::string& text, const std::string& pointer) {
  const Json json = ParseJsonOrDiscard(text);
  if (json.is_discarded()) return {};
  try {
    return json.at(Json::json_pointer(pointer)).dump(-1, ' ', false, Json::error_handler_t::replace);
  } catch (const Json::exception&) {  // no such member, or no pointer at all
    return {};
  }
}

std::string WithJsonAt(const std::string& text, const std::string& pointer, const std::string& value) {
  Json json = ParseJsonOrDiscard(text);
  if (json.is_discarded()) return text;
  json[Json::json_pointer(pointer)] = ParseJsonOrDiscard(value);
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool IsSameJson(const std::string& one, const std::string& other) {
  const Json first = ParseJsonOrDiscard(one), second = ParseJsonOrDiscard(other);
  return first.is_discarded() || second.is_discarded() ? one == other : first == second;
}
