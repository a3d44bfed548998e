#include "engine/effects/line.h"

#include <algorithm>
#include <limits>

#include "engine/effects/ground.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Line)

void Line::OnEnable() { seed = std::uint64_t(looks.Index(std::numeric_limits<int>::max())); }

// Corners lie on the left and on the right in turn: left to chance alone, lightning looks like a worn rope.
void Line::AddJagged(std::vector<Vec2>& pixels, Vec2 to, float scale, Random& dice) const {
  const Vec2 from = pixels.back(), way = to - from, side = Vec2{-way.y, way.x}.Normal();
  const int pieces = std::clamp(int(std::lround(way.Length() / (piece * scale))), 1, 100);
  float sign = dice.Roll(.5f) ? 1 : -1;
  for (int i = 1; i < pieces; ++i) {
    const float share = (float(i) + dice.Range(-.3f, .3f)) / float(pieces);
    pixels.push_back(from + way * share + side * (sign * dice.Range(.3f, 1) * jag * scale));
    sign = -sign;
  }
  pixels.push_back(to);
}

void Line::Draw(Pen& pen, const Place& place) {
  static auto& pixels = *new std::vector<Vec2>;  // kept for its memory
  pixels.clear();
  const float scale = std::abs(place.scale.x);
  Random dice(seed + (change > 0 ? std::uint64_t(Time::now / double(change)) : 0));
  const auto add = [&](Vec2 pixel) {
    jag > 0 && piece > 0 && !pixels.empty() ? AddJagged(pixels, pixel, scale, dice) : pixels.push_back(pixel);
  };
  const Place ground = GroundUnder(*this, place);
  for (LinePoint& point : path) {
    if (const Object* followed = point.on.Get()) point.at = followed->World() + point.away;
    add(ground.Moved(point.at * kUnitsInWorldUnit).at);
  }
  if (path.empty())
    for (Vec2 point : points) add(place.Moved(point).at);
  DrawStrokes(pen, strokes, pixels, place);
}
