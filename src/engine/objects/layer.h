// What a body is, for contacts. The game lists its layers in an enumeration and names that list once at start.
#pragma once
#include "engine/base/type_rules.h"

struct Layer {
  Layer() = default;
  template <NamedEnum E>
  Layer(E value) : index(int(value)) {}
  bool operator==(const Layer&) const = default;
  int index = 0;  // 0 to 31

  static inline const EnumNames* names = nullptr;  // how content files write them
  template <NamedEnum E>
  static void SetNames() {
    names = &NamesOf(E());
    for (const auto& [value, name] : names->All())
      if (value < 0 || value > 31) throw std::logic_error("layers are numbered from 0 to 31: " + name);
  }
};

template <>
struct TypeRules<Layer> {
  static void Read(const Json& from, Layer& to) {
    if (!Layer::names) throw std::logic_error("the game has not named its layers");
    ReadEnum(from, to.index, *Layer::names);
  }
  static void Write(Json& to, const Layer& from) { WriteInt(to, from.index); }
};
