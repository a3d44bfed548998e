// Points and directions: x to the right, y up.
#pragma once
#include <cmath>

struct Vec2 {
  float x = 0, y = 0;

  Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
  Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
  Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
  Vec2 operator*(Vec2 factors) const { return {x * factors.x, y * factors.y}; }
  Vec2& operator+=(Vec2 other) { return *this = *this + other; }
  Vec2& operator-=(Vec2 other) { return *this = *this - other; }
  bool operator==(const Vec2&) const = default;

  float Dot(Vec2 other) const { return x * other.x + y * other.y; }
  float Length() const { return std::sqrt(Dot(*this)); }
  Vec2 Normal() const { return Length() > 0 ? *this * (1 / Length()) : Vec2{}; }
  Vec2 Turned(float degrees) const;  // counter-clockwise
};

inline constexpr float kRadians = 0.017453292f;  // degrees times this

inline Vec2 Vec2::Turned(float degrees) const {
  if (degrees == 0) return *this;
  const float cosine = std::cos(degrees * kRadians), sine = std::sin(degrees * kRadians);
  return {x * cosine - y * sine, x * sine + y * cosine};
}
