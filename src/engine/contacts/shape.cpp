#include "engine/contacts/shape.h"

#include <algorithm>
#include <array>

namespace {
float SquaredToSegment(Vec2 point, Vec2 start, Vec2 way) {
  const float length = way.Dot(way);
  const float part = length > 0 ? std::clamp((point - start).Dot(way) / length, 0.f, 1.f) : 0;
  const Vec2 away = point - (start + way * part);
  return away.Dot(away);
}

Vec2 Side(Vec2 axis) { return {-axis.y, axis.x}; }

// Where the segment enters the box |x| <= half.x, |y| <= half.y, as a part of the way.
std::optional<float> EntersBox(Vec2 start, Vec2 way, Vec2 half) {
  float enters = 0, leaves = 1;
  for (const auto& [at, by, reach] : {std::array{start.x, way.x, half.x}, std::array{start.y, way.y, half.y}}) {
    if (by == 0) {
      if (std::abs(at) > reach) return std::nullopt;
      continue;
    }
    const float one = (-reach - at) / by, other = (reach - at) / by;
    enters = std::max(enters, std::min(one, other));
    leaves = std::min(leaves, std::max(one, other));
  }
  return enters <= leaves ? std::optional(enters) : std::nullopt;
}

std::optional<float> EntersCircle(Vec2 start, Vec2 way, float radius) {
  const float outside = start.Dot(start) - radius * radius, towards = -start.Dot(way), squaredLength = way.Dot(way);
  if (outside <= 0) return 0;
  const float root = towards * towards - squaredLength * outside;
  if (towards <= 0 || root < 0) return std::nullopt;
  const float enters = (towards - std::sqrt(root)) / squaredLength;
  return enters <= 1 ? std::optional(enters) : std::nullopt;
}

Vec2 InBox(Vec2 way, const Shape& box) { return {way.Dot(box.axis), way.Dot(Side(box.axis))}; }

bool CircleMeetsBox(const Shape& circle, Vec2 path, const Shape& box) {
  const Vec2 start = InBox(circle.centre - box.centre, box), way = InBox(path, box);
  const float squaredRadius = circle.radius * circle.radius;
  const auto near = [&](Vec2 point) {
    const Vec2 out{std::max(0.f, std::abs(point.x) - box.half.x), std::max(0.f, std::abs(point.y) - box.half.y)};
    return out.Dot(out) <= squaredRadius;
  };
  if (near(start)) return true;
  if (way == Vec2{}) return false;
  if (near(start + way) || EntersBox(start, way, box.half)) return true;
  for (const Vec2 corner : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}})
    if (SquaredToSegment(box.half * corner, start, way) <= squaredRadius) return true;
  return false;
}

// Two boxes are apart when one of these directions shows a gap, on the whole path.
bool BoxesMeet(const Shape& one, const Shape& other, Vec2 path) {
  const Vec2 between = other.centre - one.centre;
  for (const Vec2 direction : {one.axis, Side(one.axis), other.axis, Side(other.axis), Side(path)}) {
    const auto reach = [&](const Shape& box) {
      return std::abs(direction.Dot(box.axis)) * box.half.x + std::abs(direction.Dot(Side(box.axis))) * box.half.y;
    };
    const float gap = between.Dot(direction), before = gap - path.Dot(direction), room = reach(one) + reach(other);
    if (std::max(gap, before) < -room || std::min(gap, before) > room) return false;
  }
  return true;
}
}  // namespace

// One walk up the family: this runs for every body in every step.
Shape ShapeOf(const Body& body) {
  Vec2 centre = body.offset, scale{1, 1};
  float angle = 0;
  for (const Object* object = &body.object; object; object = object->Parent()) {
    centre = object->position + (centre * object->scale).Turned(object->angle);
    scale = scale * object->scale;
    const bool mirrors = object->scale.x * object->scale.y < 0;  // what is inside turns the other way
    angle = object->angle + (mirrors ? -angle : angle);
  }
  scale = {std::abs(scale.x), std::abs(scale.y)};
  Shape shape{.centre = centre};
  if (body.radius > 0) {
    shape.radius = body.radius * std::max(scale.x, scale.y);
  } else {
    shape.half = body.size * scale * .5f;
    if (angle != 0) shape.axis = Vec2{1, 0}.Turned(angle);
  }
  return shape;
}

Bounds Shape::Around() const {
  Vec2 reach = half + Vec2{radius, radius};
  if (axis.y != 0) {
    reach.x = std::abs(axis.x) * half.x + std::abs(axis.y) * half.y;
    reach.y = std::abs(axis.y) * half.x + std::abs(axis.x) * half.y;
  }
  Bounds bounds{centre - reach, centre + reach};
  if (path != Vec2{}) {
    bounds.low += Vec2{std::min(0.f, path.x), std::min(0.f, path.y)};
    bounds.high += Vec2{std::max(0.f, path.x), std::max(0.f, path.y)};
  }
  return bounds;
}

bool Overlap(const Shape& one, const Shape& other) {
  const Vec2 path = one.path - other.path;
  if (one.radius > 0 && other.radius > 0) {
    const float touch = one.radius + other.radius;
    return SquaredToSegment(other.centre, one.centre, path) <= touch * touch;
  }
  if (one.radius > 0) return CircleMeetsBox(one, path, other);
  if (other.radius > 0) return CircleMeetsBox(other, path * -1, one);
  return BoxesMeet(one, other, path);
}

std::optional<float> LineEnters(Vec2 from, Vec2 way, const Shape& shape) {
  const Vec2 start = from - shape.centre;
  return shape.radius > 0 ? EntersCircle(start, way, shape.radius)
                          : EntersBox(InBox(start, shape), InBox(way, shape), shape.half);
}

Nearness NearestOnPath(const Shape& one, const Shape& other) {
  const Vec2 way = (one.path - other.path) * -1, start = one.centre - other.centre - way;
  const float length = way.Dot(way), along = length > 0 ? std::clamp(-start.Dot(way) / length, 0.f, 1.f) : 0;
  const Vec2 between = start + way * along;
  return {along, between.Dot(between)};
}
