#include "engine/base/random.h"

#include <algorithm>

std::uint64_t Random::Next() {  // splitmix64
  std::uint64_t z = (state += 0x9e3779b97f4a7c15);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
  z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
  return z ^ (z >> 31);
}

float Random::Unit() { return float(Next() >> 40) / 16777215.f; }  // 24 bits fill a float

int Random::Index(int count) { return std::min(count - 1, int(double(Unit()) * count)); }

Vec2 Random::InCircle() {
  while (true) {
    const Vec2 point{Range(-1, 1), Range(-1, 1)};
    if (point.Dot(point) <= 1) return point;
  }
}
