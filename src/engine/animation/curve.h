// A value over time, smooth between its keys. In files: [[seconds, value], ...].
//
// It slows down where it turns round and passes all other keys without a stop. A third number sets the speed at a key,
// in units a second; two keys at one time make a bounce:  [[0, 0, 60], [0.2, 6], [0.4, 0, -60], [0.4, 0, 60], ...]
#pragma once
#include "engine/base/type_rules.h"

class Curve {
public:
  bool Empty() const { return keys.empty(); }
  float At(float time) const;
  float StepAt(float time) const;  // the value of the last key, for what is either so or so

private:
  friend struct TypeRules<Curve>;
  struct Key {
    float time = 0, value = 0, speed = 0;
  };
  std::vector<Key> keys;
  std::size_t IndexAt(float time) const;
};

template <>
struct TypeRules<Curve> {
  static void Read(const Json& from, Curve& to);
  static void Write(Json& to, const Curve& from);
};
