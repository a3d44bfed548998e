#include "engine/base/json_values.h"

#include <algorithm>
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

namespace {
bool HasAll(const Json& json, const Json& other, const MayDiffer& members, bool isUpwards) {
  if (json == other || other.is_null()) return true;
  if (json.is_boolean() && other.is_boolean()) return json.get<bool>();
  if (json.is_array() && other.is_array())
    return json.size() >= other.size() &&
           std::equal(other.begin(), other.end(), json.begin(),
                      [&](const Json& one, const Json& here) { return HasAll(here, one, members, false); });
  if (json.is_object() && other.is_object())
    return std::ranges::all_of(other.get_ref<const Json::object_t&>(), [&](const auto& member) {
      const auto& [name, value] = member;
      if (members.freely.contains(name)) return true;
      const auto here = json.find(name);
      if (here == json.end()) return false;
      return members.never.contains(name) ? *here == value
                                          : HasAll(*here, value, members, isUpwards || members.upwards.contains(name));
    });
  const bool isOfOneKind = (json.is_number() && other.is_number()) || (json.is_string() && other.is_string());
  return isUpwards && isOfOneKind && json > other;
}
}  // namespace

bool HasAllOf(const std::string& text, const std::string& other, const MayDiffer& members) {
  const Json json = ParseJsonOrDiscard(text), part = ParseJsonOrDiscard(other);
  return !json.is_discarded() && !part.is_discarded() && HasAll(json, part, members, false);
}
