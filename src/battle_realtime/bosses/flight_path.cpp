#include "battle_realtime/bosses/flight_path.h"

#include "engine/base/random.h"
#include "engine/draw/view.h"

namespace {
constexpr float kNearestX = .5f, kFarthestX = 2, kNearestY = 2, kFarthestY = 4;  // of a step, in world units
constexpr float kMoreOnLongWays = 2;                                             // up or down
constexpr Vec2 kShortestJump{2, 3}, kLongestJump{5, 6};
constexpr int kMostPoints = 3;
constexpr float kIsThere = .1f;

float ToEitherSide(float distance) { return chance.Index(2) == 1 ? -distance : distance; }

// On a screen that is too low for both edges the lower one counts.
float Within(float value, float low, float high) { return std::max(low, std::min(value, high)); }
}  // namespace

float FlightPath::Low() const { return View::Bottom() + bottom; }
float FlightPath::High() const { return height ? Low() + *height : View::Top() - top; }

void FlightPath::Wander(Vec2 from) {
  points.clear();
  for (int left = chance.Whole(1, kMostPoints); left > 0; --left) from = AddPoint(from, false);
}

void FlightPath::Descend(Vec2 from) {
  PlanLongWay(from);
  points.back().y = Low();
}

void FlightPath::Climb(Vec2 from) {
  PlanLongWay(from);
  if (points.back().y < High() / 2) points.back().y = High() * chance.Range(.3f, 1);
}

void FlightPath::PlanLongWay(Vec2 from) {
  points.clear();
  for (int point = 0; point < kMostPoints; ++point) from = AddPoint(from, true);
}

Vec2 FlightPath::AddPoint(Vec2 from, bool isOnLongWay) {
  const float x = ToEitherSide(chance.Range(kNearestX, kFarthestX));
  float rise = chance.Range(kNearestY, kFarthestY);
  if (isOnLongWay) rise = std::min(rise + kMoreOnLongWays, High());
  return points.emplace_back(Step(from, {x, ToEitherSide(rise)}));
}

Vec2 FlightPath::Step(Vec2 from, Vec2 way) const {
  return {Within(from.x + way.x, View::Left() + side, View::Right() - side), Within(from.y + way.y, Low(), High())};
}

bool FlightPath::Fly(Object& flyer, float distance) {
  if (points.empty()) return true;
  const Vec2 way = points.front() - flyer.World();
  flyer.SetWorld(way.Length() <= distance ? points.front() : flyer.World() + way * (distance / way.Length()));
  if ((points.front() - flyer.World()).Length() < kIsThere) points.erase(points.begin());
  return points.empty();
}

void FlightPath::Jump(Object& traveller) const {
  const float x = ToEitherSide(chance.Range(kShortestJump.x, kLongestJump.x));
  const float y = ToEitherSide(chance.Range(kShortestJump.y, kLongestJump.y));
  traveller.SetWorld(Step(traveller.World(), {x, y}));
}
