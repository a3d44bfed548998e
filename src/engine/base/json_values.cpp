#include "engine/base/json_values.h"

#include <nlohmann/json.hpp>

#include "engine/base/fields.h"

std::optional<std::string> JsonAt(const std::string& text, const std::string& pointer) {
  const Json json = Json::parse(text, nullptr, false);
  if (json.is_discarded()) return {};
  try {
    return json.at(Json::json_pointer(pointer)).dump(-1, ' ', false, Json::error_handler_t::replace);
  } catch (const Json::exception&) {  // no such member, or no pointer at all
    return {};
  }
}

bool IsSameJson(const std::string& one, const std::string& other) {
  const Json first = Json::parse(one, nullptr, false), second = Json::parse(other, nullptr, false);
  return first.is_discarded() || second.is_discarded() ? one == other : first == second;
}
