// A class names its data members once; files, saves, servers and widgets are read, written and bound through that line.
//   struct Skill        { float cooldown = 8;  FIELDS(cooldown) };
//   struct Wall : Skill { float duration = 4;  FIELDS_OF(Skill, duration) };   // the base's fields come first
//   struct Save         { Bag bag;  FIELDS(AS(bag, "consumables")) };         // stored under another name
#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string_view>
#include <type_traits>

using Json = nlohmann::ordered_json;  // only the engine's .cpp files include the whole class: it is slow to compile
class Object;
class FieldVisitor;

// The visiting functions are templates so that only code which reads or writes a class pays for compiling that.
#define FIELDS(...)                                         \
  friend struct ::FieldsAccess;                             \
  using FieldsBase = void;                                  \
  template <class Visitor>                                  \
  void VisitFields(Visitor& visitor) {                      \
    visitor.Visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

#define FIELDS_OF(Base, ...)                                \
  friend struct ::FieldsAccess;                             \
  using FieldsBase = Base;                                  \
  template <class Visitor>                                  \
  void VisitFields(Visitor& visitor) {                      \
    FieldsAccess::Visit<Base>(*this, visitor);              \
    visitor.Visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

#define AS(member, storedName) member

// How one type is read, written and bound. Members that are widgets have only `bind`, plain values only the other two.
struct FieldType {
  void (*read)(const Json& from, void* at);
  void (*write)(Json& to, const void* at);
  void (*bind)(Object& root, std::string_view name, void* at) = nullptr;
};

template <class T>
struct TypeRules;  // static Read(const Json&, T&) and Write(Json&, const T&); type_rules.h has those of common types

template <class T>
inline constexpr FieldType fieldTypeOf{
    [](const Json& from, void* at) { TypeRules<T>::Read(from, *static_cast<T*>(at)); },
    [](Json& to, const void* at) { TypeRules<T>::Write(to, *static_cast<const T*>(at)); }};

// Sees every member of an object in stored order.
class FieldVisitor {
public:
  template <class... Members>
  void Visit(const char* names, Members&... members) {
    (One(NextName(names), &members, fieldTypeOf<Members>), ...);
  }
  virtual void One(std::string_view name, void* at, const FieldType& type) = 0;

protected:
  ~FieldVisitor() = default;

private:
  static std::string_view NextName(const char*& list);  // takes the first name off "gold, AS(bag, \"items\")"
};

struct FieldsAccess {  // the lists may stand in a class's private section
  template <class T>
  static constexpr bool kHas = requires(T& object, FieldVisitor& visitor) { object.VisitFields(visitor); };
  template <class T>
  static void Visit(T& object, FieldVisitor& visitor) {
    object.T::VisitFields(visitor);
  }
};

template <class T>
concept HasFields = FieldsAccess::kHas<T>;

// The type-free form of the above, for code that is compiled once for all classes.
using VisitFunction = void (*)(void* object, FieldVisitor& visitor);
template <class T>
void VisitAll(void* object, FieldVisitor& visitor) {
  if constexpr (HasFields<T>) FieldsAccess::Visit(*static_cast<T*>(object), visitor);
}
