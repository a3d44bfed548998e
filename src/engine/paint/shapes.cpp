#include "engine/paint/shapes.h"

#include <numbers>

void Noise::Enter(int newColumn, int newRow) {
  column = newColumn, row = newRow;
  for (int corner = 0; corner < 4; ++corner) {
    unsigned mix = unsigned(column + corner % 2) * 374761393u + unsigned(row + corner / 2) * 668265263u;
    mix += unsigned(seed) * 2246822519u;
    mix = (mix ^ mix >> 13) * 1274126177u;
    corners[std::size_t(corner)] = float((mix ^ mix >> 16) & 0xffff) / 65535.f;
  }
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
