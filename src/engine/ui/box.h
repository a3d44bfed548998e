// The room that something takes: two corners, in canvas units around its place, y up.
#pragma once
#include "engine/draw/visual.h"

struct Box {
  Vec2 low, high;

  static Box Around(Vec2 middle, Vec2 size) { return {middle - size * .5f, middle + size * .5f}; }
  Vec2 Size() const { return high - low; }
  Vec2 Middle() const { return (low + high) * .5f; }
  Box Moved(Vec2 way) const { return {low + way, high + way}; }
  Box Scaled(Vec2 factors) const;
  Box With(const Box& other) const;
  bool operator==(const Box&) const = default;
};

// Around the object's own place, in its parent's units: what it shows itself, else what its children show. One of its
// visuals may be left out.
Box BoxOf(const Object& object, const Visual* without = nullptr);
