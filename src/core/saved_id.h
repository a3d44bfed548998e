// An id as saves and the server write it, as a map's key and in lists: "z12". In memory it is the plain number.
//   OrderedMap<SavedId, UserHero> acquiredHeroes;      acquiredHeroes.Find(HeroID::DALTON)
//   std::vector<SavedId> gears;                        GearID(gears[0])
#pragma once
#include <charconv>

#include "engine/base/type_rules.h"

class SavedId {
public:
  SavedId() = default;
  SavedId(int id) : id(id) {}
  template <NamedEnum E>
  SavedId(E id) : id(int(id)) {}
  operator int() const { return id; }

  // What no "z" and number is becomes -1, which nobody owns: one broken entry must not cost the player the others.
  static SavedId Parse(std::string_view text) {
    if (text.starts_with('z')) text.remove_prefix(1);  // very old saves have none
    int id = -1;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
    return error == std::errc() && end == text.data() + text.size() ? id : -1;
  }
  std::string Text() const { return "z" + std::to_string(id); }

private:
  int id = 0;
};

template <>
struct KeyRules<SavedId> {
  static SavedId Read(const std::string& text) { return SavedId::Parse(text); }
  static std::string Write(SavedId id) { return id.Text(); }
};

template <>
struct TypeRules<SavedId> {
  static void Read(const Json& from, SavedId& to) {
    int id = 0;
    if (const std::string* text = JsonText(from))
      id = SavedId::Parse(*text);
    else
      TypeRules<int>::Read(from, id);
    to = id;
  }
  static void Write(Json& to, SavedId from) { TypeRules<std::string>::Write(to, from.Text()); }
};
