// An id as saves and the server write it, as a map's key and in lists: "z12". In memory it is the plain number.
//   IdMap<UserHero> acquiredHeroes;      acquiredHeroes.Find(HeroID::DALTON)
//   std::vector<SavedId> gears;          GearID(gears[0])
#pragma once
#include <charconv>

#include "engine/base/json_place.h"

class SavedId {
public:
  SavedId() = default;
  SavedId(int id) : id(id) {}
  template <NamedEnum E>
  SavedId(E id) : id(int(id)) {}
  operator int() const { return id; }
  template <NamedEnum E>
  explicit operator E() const {
    return E(id);
  }

  // What no "z" and number is becomes -1, which nobody owns: one broken entry must not cost the player the others.
  static SavedId Parse(std::string_view text) {
    if (text.starts_with('z')) text.remove_prefix(1);  // very old saves have none
    int id = -1;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
    return error == std::errc() && end == text.data() + text.size() ? id : -1;
  }
  static SavedId Read(const std::string& text) {
    const SavedId id = Parse(text);
    if (id == -1 && text != id.Text() && CurrentReading() == Reading::SAVE) WrongJson("is no id");
    return id;
  }
  std::string Text() const { return "z" + std::to_string(id); }

private:
  int id = 0;
};

template <class Value>
using IdMap = OrderedMap<SavedId, Value>;

template <class Value>
struct TypeRules<IdMap<Value>> {
  static void Read(const Json& from, IdMap<Value>& to) {
    Dictionary<Value> stored;
    TypeRules<Dictionary<Value>>::Read(from, stored);
    to.clear();
    for (auto& [text, value] : stored) {
      JsonStep step(text);
      ReadPart([&] {
        if (const SavedId id = SavedId::Read(text); !to.Has(id)) to[id] = std::move(value);  // "z5" and an old "5"
      });
    }
  }
  static void Write(Json& to, const IdMap<Value>& from) {
    MakeJsonMap(to);
    for (const auto& [id, value] : from) TypeRules<Value>::Write(JsonMember(to, id.Text()), value);
  }
};

template <>
struct TypeRules<SavedId> {
  static void Read(const Json& from, SavedId& to) {
    int id = 0;
    if (const std::string* text = JsonText(from))
      id = SavedId::Read(*text);
    else
      TypeRules<int>::Read(from, id);
    to = id;
  }
  static void Write(Json& to, const SavedId& from) { TypeRules<std::string>::Write(to, from.Text()); }
};
