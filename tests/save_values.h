// Every single value of a save by its place, "data_user_items/consumables/z25" -> "20", so that tests can tell what has
// changed.
#pragma once
#include <map>

#include "engine/base/json_part.h"
#include "engine/base/json_text.h"
#include "engine/platform/store.h"

// A stored text that begins with { is taken apart into its places, any other stays whole under its
// key. Keys that contain .unread are left out.
struct SaveValues : std::map<std::string, std::string> {
  SaveValues() = default;
  explicit SaveValues(const StoreValues& store) {
    for (const std::string& key : store.Keys()) {
      const std::string text = store.Text(key);
      if (key.find(".unread") != std::string::npos) continue;
      if (!text.starts_with('{'))
        (*this)[key] = text;
      else
        for (const auto& [place, value] : FromText<SaveValues>(text)) (*this)[key + place] = value;
    }
  }
  // A missing place gives the same empty string as an empty value; contains() tells them apart.
  std::string At(const std::string& place) const { return contains(place) ? at(place) : ""; }
};

template <>
struct TypeRules<SaveValues> {
  static void Read(const Json& from, SaveValues& to) { Add(from, "", to); }
  static void Write(Json&, const SaveValues&) {}

private:
  static void Add(const Json& from, const std::string& place, SaveValues& to) {
    JsonPart part;
    TypeRules<JsonPart>::Read(from, part);
    if (part.text[0] != '{' && part.text[0] != '[') {
      to[place] = part.text;
      return;
    }
    // {"a":[5,7]} gives "/a/0" -> "5" and "/a/1" -> "7". An empty object or list leaves no entry
    // at all.
    for (std::size_t i = 0; i < JsonCount(from); ++i)
      Add(JsonItem(from, i), place + "/" + (IsJsonList(from) ? std::to_string(i) : JsonKey(from, i)), to);
  }
};
