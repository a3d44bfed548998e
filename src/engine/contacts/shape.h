// The geometry behind contacts.
#pragma once
#include <optional>

#include "engine/contacts/body.h"

struct Bounds {
  Vec2 low, high;
  bool Meets(const Bounds& other) const {  // without branches: in a crowd nobody can guess them
    return bool(int(low.y <= other.high.y) & int(other.low.y <= high.y) & int(low.x <= other.high.x) &
                int(other.low.x <= high.x));
  }
};

struct Shape {  // a circle has a radius and no half size
  Vec2 centre, half;
  Vec2 axis{1, 0};  // of a turned box
  float radius = 0;
  Vec2 path;  // where it came from, seen from the centre; 0 unless it is fast

  Bounds Around() const;
};

Shape ShapeOf(const Body& body);
bool Overlap(const Shape& one, const Shape& other);
std::optional<float> LineEnters(Vec2 from, Vec2 way, const Shape& shape);  // as a part of the way

// Where on their common path two shapes are nearest.
struct Nearness {
  float along = 0;     // 0 where the path began, 1 where they are now
  float distance = 0;  // between their centres there, squared
};
Nearness NearestOnPath(const Shape& one, const Shape& other);
