// Managers are objects of the scenes, found by their class: UIManager::Instance()->LoadUI(...). The first shown one
// counts. Nothing is created here; a manager that is not loaded reads as none.
#pragma once
#include "engine/objects/object.h"

template <class T>
class Singleton : public Component {
public:
  Singleton() { ++living; }
  ~Singleton() override { --living; }

  static Ref<T> Instance() {
    if (!instance && living > 0) instance = FindShown<T>();
    return instance;
  }
  static bool Exists() { return bool(instance); }  // does not search; not used yet
  static void Reset() { instance = {}; }           // the next question searches anew

private:
  static inline Ref<T> instance;
  static inline int living = 0;  // hidden ones too; a search of everything for none would cost much
};
