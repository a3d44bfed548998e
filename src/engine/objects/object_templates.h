// Bodies of the templates in object.h, which includes this file at its end. Not to be read to use them.
#pragma once
#include <stdexcept>
#include <utility>

#include "engine/objects/type_name.h"

inline Object* objectUnderConstruction = nullptr;  // Component() takes its object from here

template <class T>
T& Object::Add() {
  Object* outer = std::exchange(objectUnderConstruction, this);
  std::unique_ptr<T> component;
  try {
    component = std::make_unique<T>();
  } catch (...) {
    objectUnderConstruction = outer;
    throw;
  }
  objectUnderConstruction = outer;
  return static_cast<T&>(Attach(std::move(component), KindsOf<T>()));
}

// Fast for classes that are final: what is asked for in every frame had better be one.
template <class T>
T* Object::Find() const {
  for (const auto& component : components)
    if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class T>
T& Object::Get() const {
  if (T* found = Find<T>()) return *found;
  throw std::runtime_error(name + " has no " + TypeName(typeid(T)));
}

template <class T>
T* Object::FindAbove() const {
  for (const Object* object = this; object; object = object->parent)
    if (T* found = object->Find<T>()) return found;
  return nullptr;
}

template <class Visit>
void Object::Walk(const Visit& visit) const {
  visit(*this);
  for (const auto& child : children) child->Walk(visit);
}

template <class T>
std::vector<T*> Object::FindBelow() const {
  std::vector<T*> found;
  Walk([&](const Object& object) {
    for (const auto& component : object.components)
      if (T* fitting = dynamic_cast<T*>(component.get())) found.push_back(fitting);
  });
  return found;
}

std::vector<Object*> RootObjects();

template <class T>
T* FindShown() {
  for (const Object* root : RootObjects())
    if (root->Shown())
      for (T* found : root->FindBelow<T>())
        if (found->object.Shown()) return found;
  return nullptr;
}
