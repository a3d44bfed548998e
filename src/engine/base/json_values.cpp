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

namespace {
Json Differences(const Json& before, const Json& after) {
  if (!before.is_object() || !after.is_object()) return before;
  Json other = Json::object();
  for (const auto& [name, value] : before.items())
    if (const auto now = after.find(name); now == after.end())
      other[name] = value;
    else if (*now != value)
      other[name] = Differences(value, *now);
  for (const auto& [name, value] : after.items())
    if (!before.contains(name)) other[name] = nullptr;  // merging takes it away
  return other;
}
}  // namespace

std::string WhatWasOtherwise(const std::string& before, const std::string& after) {
  return Differences(ParseJson(before, "before"), ParseJson(after, "after")).dump();
}

std::string MergeJson(const std::string& text, const std::string& changes) {
  Json json = ParseJson(text, "text");
  json.merge_patch(ParseJson(changes, "changes"));
  return json.dump();
}

bool IsSameJson(const std::string& one, const std::string& other) {
  const Json first = ParseJsonOrDiscard(one), second = ParseJsonOrDiscard(other);
  return first.is_discarded() || second.is_discarded() ? one == other : first == second;
}
