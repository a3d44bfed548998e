#include "battle_realtime/bosses/flight_path.h"

#include "engine/base/random.h"
#include "engine/draw/view.h"

namespace {
constexpr float kNearestX = .5f, kFarthestX = 2, kNearestY = 2, kFarthestY = 4;  // of a step, in world units
constexpr int kMostPoints = 3;
constexpr float kIsThere = .1f;

float ToEitherSide(float distance) { return chance.Index(2) == 1 ? -distance : distance; }

// On a screen that is too low for both edges the lower one counts.
float Within(float value, float low, float high) { return std::max(low, std::min(value, high)); }
}  // namespace

void FlightPath::Wander(Vec2 from) {
  points.clear();
  for (int left = chance.Whole(1, kMostPoints); left > 0; --left) {
    const float x = ToEitherSide(chance.Range(kNearestX, kFarthestX));
    const float y = ToEitherSide(chance.Range(kNearestY, kFarthestY));
    from = Inside(from + Vec2{x, y});
    points.push_back(from);
  }
}

Vec2 FlightPath::Inside(Vec2 place) const {
  return {Within(place.x, View::Left() + room.side, View::Right() - room.side),
          Within(place.y, View::Bottom() + room.bottom, View::Top() - room.top)};
}

bool FlightPath::Fly(Object& flyer, float distance) {
  if (points.empty()) return true;
  const Vec2 way = points.front() - flyer.World();
  flyer.SetWorld(way.Length() <= distance ? points.front() : flyer.World() + way * (distance / way.Length()));
  if ((points.front() - flyer.World()).Length() < kIsThere) points.erase(points.begin());
  return points.empty();
}
