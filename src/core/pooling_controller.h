// Foes, bullets, effects: what comes and goes many times in a battle is made once. Whatever was taken from here is kept
// as soon as it hides, and the next one of its model is the same object again.
//   BaseBullet& bullet = PoolingController::Get<BaseBullet>("models/bullets/arrow", shots);   // still hidden
//   bullet.object.SetWorld(muzzle);
//   bullet.object.Show();
#pragma once
#include "engine/objects/object.h"

struct PoolingController {
  // At the middle of `parent`, turned and scaled as in its model. What is destroyed, alone or with its parent, is
  // forgotten.
  static Object& Get(std::string_view model, Object& parent);
  template <class T>
  static T& Get(std::string_view model, Object& parent) {
    return Get(model, parent).Get<T>();
  }
};
