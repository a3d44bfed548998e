// Models, screens and scenes are files of one format: an object with its place, its components by class name, and its
// children. A class is made known beside its code:   COMPONENT(LWin)
//
//   { "name": "ui_win", "LWin": { "closes": true },
//     "children": [
//       { "name": "title", "use": "cells/title", "parts": { "label": { "Text": { "text": "Victory" } } } },
//       { "name": "star", "use": "cells/star", "repeat": 3, "at": [-180, 260], "step": [180, 0], "shown": false } ] }
//
// "use" makes the object itself out of another file, with its own members on top; "parts" changes descendants by name,
// "star#3" is the third of several.
// Members of type Ref<...> in a class's FIELDS are bound to the descendant of the same name, lists of them to all of
// that name. A class with such members is a name scope of its own.
#pragma once
#include "engine/objects/object.h"

#define COMPONENT(Class) \
  static const ComponentClass componentClass##Class(#Class, typeid(Class), AddComponent<Class>, VisitComponent<Class>);

struct ComponentClass {
  ComponentClass(const char* name, const std::type_info& type, Component& (*add)(Object&), VisitFunction visit);
  std::string name;
  const std::type_info* type;
  Component& (*add)(Object&);
  VisitFunction visit;
};

template <class T>
Component& AddComponent(Object& object) {
  return object.Add<T>();
}
template <class T>
void VisitComponent(void* component, FieldVisitor& visitor) {
  VisitAll<T>(static_cast<T*>(static_cast<Component*>(component)), visitor);
}

// A whole object that is never shown: its components can be read, and made into many by Instantiate of the same file.
Object& ModelTemplate(const std::string& file);
Object& InstantiateHidden(const std::string& file);  // shown by the first SetParent
Object& MakeAhead(const std::string& file);          // for who instantiates it next: then it takes him no time

// ---- binding
using Fits = void* (*)(Object&);  // what the member wants to point to, null when the object has none
void* FindBound(Object& scope, std::string_view name, Fits fits, const std::type_info& wanted);
std::vector<void*> FindAllBound(Object& scope, std::string_view name, Fits fits, const std::type_info& wanted);

template <class T>
void* PartFor(Object& object) {
  if constexpr (std::is_same_v<T, Object>)
    return &object;
  else
    return object.Find<T>();
}

template <class T>
void BindRef(Object& scope, std::string_view name, void* at) {
  *static_cast<Ref<T>*>(at) = static_cast<T*>(FindBound(scope, name, PartFor<T>, typeid(T)));
}
template <class T>
void BindRefs(Object& scope, std::string_view name, void* at) {
  auto& list = *static_cast<std::vector<Ref<T>>*>(at);
  for (void* part : FindAllBound(scope, name, PartFor<T>, typeid(T))) list.push_back(static_cast<T*>(part));
}
template <class T>
inline constexpr FieldType fieldTypeOf<Ref<T>>{nullptr, nullptr, BindRef<T>};
template <class T>
inline constexpr FieldType fieldTypeOf<std::vector<Ref<T>>>{nullptr, nullptr, BindRefs<T>};
