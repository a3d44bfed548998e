#include "engine/paint/shapes.h"

#include <numbers>
#include <utility>

float Noise::Corner(int x, int y) const {
  unsigned mix = unsigned(x) * 374761393u + unsigned(y) * 668265263u + unsigned(seed) * 2246822519u;
  mix = (mix ^ mix >> 13) * 1274126177u;
  return float((mix ^ mix >> 16) & 0xffff) / 65535.f;
}

float Noise::Edge(int x, float y) const {
  const int below = Floor(y);
  const float lower = Corner(x, below), upper = Corner(x, below + 1);
  return lower + (upper - lower) * Smooth(y - float(below));
}

void Noise::Enter(int newColumn, float newRow) {
  left = newRow == row && newColumn == column + 1 ? right : Edge(newColumn, newRow);
  right = Edge(newColumn + 1, newRow);
  column = newColumn, row = newRow;
}

CloudRows::Rows::Rows(int seed, const std::vector<float>& columns, float scale) : noise(seed) {
  first = Noise::Floor(columns.front() * scale);
  for (const float column : columns) {
    const int cell = Noise::Floor(column * scale);
    places.push_back({std::size_t(cell - first), Smooth(column * scale - float(cell))});
  }
  edges.resize(places.back().cell + 2);
}

void CloudRows::Rows::Enter(float y) {
  if (std::exchange(row, y) == y) return;
  for (std::size_t i = 0; i < edges.size(); ++i) edges[i] = noise.Edge(first + int(i), y);
}

Polygon::Polygon(std::vector<Vec2> corners, float radius) : radius(radius) {
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()], along = to - from;
    if (along.Dot(along) > 0) sides.push_back({from, along, to.y, 1 / along.Dot(along)});
    reach = {std::max(reach.x, std::fabs(from.x) + radius), std::max(reach.y, std::fabs(from.y) + radius)};
  }
}

float Polygon::Distance(float x, float y) const {
  float nearest = kEverywhere * kEverywhere;
  bool isInside = false;
  for (const Side& side : sides) {
    const float right = x - side.from.x, above = y - side.from.y;
    const float share = std::clamp((right * side.along.x + above * side.along.y) * side.inverse, 0.f, 1.f);
    const float u = right - side.along.x * share, v = above - side.along.y * share;
    nearest = std::min(nearest, u * u + v * v);
    const bool startsBelow = y >= side.from.y, endsAbove = y < side.end;
    const bool isLeft = side.along.x * above > side.along.y * right;
    if (startsBelow == endsAbove && endsAbove == isLeft) isInside = !isInside;
  }
  return (isInside ? -std::sqrt(nearest) : std::sqrt(nearest)) - radius;
}

Polygon Star(Vec2 size, int points, float inner, float radius) {
  std::vector<Vec2> corners;
  for (int i = 0; i < 2 * points; ++i) {
    const float angle = std::numbers::pi_v<float> * float(i) / float(points), far = i % 2 ? inner : 1;
    corners.push_back(Vec2{std::sin(angle), std::cos(angle)} * size * (far / 2));
  }
  return Polygon(std::move(corners), radius);
}
