// The way of a boss that flies about: a few points, each a step away from the one before, in its part of the screen.
//   FlightPath path;
//   path.Wander(object.World());
//   if (path.Fly(object, speed * Time::frame)) Land();      each frame, as long as it flies
#pragma once
#include <optional>

#include "engine/objects/object.h"

class FlightPath {
public:
  float side = 1, bottom = 6, top = 4;  // how far it stays from the screen's edges, in world units
  std::optional<float> height;          // of its room, instead of `top`
  FIELDS(side, bottom, top, height)

  void Wander(Vec2 from);                   // over one to three points
  void Descend(Vec2 from);                  // over three, the last one at the lower edge of its room
  void Climb(Vec2 from);                    // ... in the upper half
  bool Fly(Object& flyer, float distance);  // true when it has reached the last one
  void Jump(Object& traveller) const;       // one long step, at once

private:
  std::vector<Vec2> points;  // still to come

  float Low() const;
  float High() const;
  void PlanLongWay(Vec2 from);
  Vec2 Step(Vec2 from, Vec2 way) const;  // no further than its room
  Vec2 AddPoint(Vec2 from, bool isOnLongWay);
};
