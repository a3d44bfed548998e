// How values stand in JSON. A type of your own gets the same by a FIELDS line or a TypeRules of its own.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/enums.h"
#include "engine/base/fields.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vec2.h"

// ---- the few steps on JSON that templates need
std::size_t JsonCount(const Json& listOrMap);
const Json& JsonItem(const Json& listOrMap, std::size_t index);
const std::string& JsonKey(const Json& map, std::size_t index);
Json& JsonAppend(Json& list);
Json& JsonMember(Json& map, const std::string& key);
void MakeJsonList(Json& node);
void MakeJsonMap(Json& node);
bool IsJsonNull(const Json& node);
bool IsJsonList(const Json& node);
const std::string* JsonText(const Json& node);  // nothing when it is no text

using BelongsToOthers = bool (*)(const std::string& member);  // who reads them, so that they don't count as unknown
void ReadObject(const Json& from, void* object, VisitFunction visit, BelongsToOthers skip = nullptr);
void WriteObject(Json& to, void* object, VisitFunction visit);
void ReadEnum(const Json& from, int& value, const EnumNames& names);  // a name or a number
void WriteInt(Json& to, std::int64_t value);

// While one lives, errors name this member or index as a part of their place.
class JsonStep {
public:
  explicit JsonStep(std::string_view member [[clang::lifetimebound]]);
  explicit JsonStep(std::size_t index);
  ~JsonStep();
  JsonStep(const JsonStep&) = delete;
};
[[noreturn]] void WrongJson(const std::string& what);  // "needs a number": the place is added in front

// Reads a part that a player's save can do without: false when it had to. Elsewhere its error goes on.
bool ReadPart(void (*read)(void* step), void* step);
template <class Step>
bool ReadPart(Step step) {
  return ReadPart([](void* at) { (*static_cast<Step*>(at))(); }, &step);
}

// ---- plain values
#define PLAIN_TYPE(T)                           \
  template <>                                   \
  struct TypeRules<T> {                         \
    static void Read(const Json& from, T& to);  \
    static void Write(Json& to, const T& from); \
  };
PLAIN_TYPE(bool)
PLAIN_TYPE(int)
PLAIN_TYPE(std::int64_t)
PLAIN_TYPE(float)
PLAIN_TYPE(double)
PLAIN_TYPE(std::string)
#undef PLAIN_TYPE

template <NamedEnum E>
struct TypeRules<E> {  // written as its number
  static void Read(const Json& from, E& to) {
    int value = 0;
    ReadEnum(from, value, NamesOf(to));
    to = E(value);
  }
  static void Write(Json& to, const E& from) { WriteInt(to, int(from)); }
};

template <HasFields T>
struct TypeRules<T> {
  static void Read(const Json& from, T& to) { ReadObject(from, &to, VisitAll<T>); }
  static void Write(Json& to, const T& from) { WriteObject(to, const_cast<T*>(&from), VisitAll<T>); }
};

template <class T>
struct TypeRules<std::optional<T>> {  // nothing is null
  static void Read(const Json& from, std::optional<T>& to) {
    if (IsJsonNull(from)) return to.reset();
    T value{};
    TypeRules<T>::Read(from, value);
    to = std::move(value);
  }
  static void Write(Json& to, const std::optional<T>& from) {
    if (from) TypeRules<T>::Write(to, *from);
  }
};

// ---- lists and maps. They are filled aside: one that can't be read whole leaves the old one as it was.
template <class T>
struct TypeRules<std::vector<T>> {
  static void Read(const Json& from, std::vector<T>& to) {
    std::vector<T> list;
    for (std::size_t i = 0, count = JsonCount(from); i < count; ++i) {
      JsonStep step(i);
      T item{};
      if (ReadPart([&] { TypeRules<T>::Read(JsonItem(from, i), item); })) list.push_back(std::move(item));
    }
    to = std::move(list);
  }
  static void Write(Json& to, const std::vector<T>& from) {
    MakeJsonList(to);
    for (const T& item : from) TypeRules<T>::Write(JsonAppend(to), item);
  }
};

template <class T, std::size_t N>
struct TypeRules<std::array<T, N>> {
  static void Read(const Json& from, std::array<T, N>& to) {
    if (JsonCount(from) != N) WrongJson("needs " + std::to_string(N) + " values");
    std::array<T, N> list{};
    for (std::size_t i = 0; i < N; ++i) {
      JsonStep step(i);
      TypeRules<T>::Read(JsonItem(from, i), list[i]);
    }
    to = std::move(list);
  }
  static void Write(Json& to, const std::array<T, N>& from) {
    MakeJsonList(to);
    for (const T& item : from) TypeRules<T>::Write(JsonAppend(to), item);
  }
};

template <>
struct TypeRules<Vec2> {  // [x, y]; one number stands for both
  static void Read(const Json& from, Vec2& to);
  static void Write(Json& to, const Vec2& from);
};

template <class Key>
struct KeyRules;  // how a map's key is written as a member's name
template <>
struct KeyRules<std::string> {
  static std::string Read(const std::string& text) { return text; }
  static std::string Write(const std::string& key) { return key; }
};
template <>
struct KeyRules<int> {
  static int Read(const std::string& text);
  static std::string Write(int key) { return std::to_string(key); }
};
template <NamedEnum E>
struct KeyRules<E> {
  static E Read(const std::string& text) { return ValueOf<E>(text); }
  static std::string Write(E key) { return NameOf(key); }
};

template <class Key, class Value>
struct TypeRules<OrderedMap<Key, Value>> {
  static void Read(const Json& from, OrderedMap<Key, Value>& to) {
    OrderedMap<Key, Value> map;
    for (std::size_t i = 0, count = JsonCount(from); i < count; ++i) {
      const std::string& name = JsonKey(from, i);
      JsonStep step(name);
      ReadPart([&] {
        Value value{};
        TypeRules<Value>::Read(JsonItem(from, i), value);
        map[KeyRules<Key>::Read(name)] = std::move(value);
      });
    }
    to = std::move(map);
  }
  static void Write(Json& to, const OrderedMap<Key, Value>& from) {
    MakeJsonMap(to);
    for (const auto& [key, value] : from) TypeRules<Value>::Write(JsonMember(to, KeyRules<Key>::Write(key)), value);
  }
};
