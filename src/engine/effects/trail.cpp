/*
 * Records the object's world place at each picture, drops places older than `seconds` and draws
 * strokes through the rest. When hidden, it may hand its way to a separate object that fades it
 * out.
 */
#include "engine/effects/trail.h"

#include "engine/effects/ground.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Trail)

void Trail::OnDisable() {
  if (outlives && way.size() > 1) LeaveBehind();
  Clear();
}

void Trail::LeaveBehind() {
  Object& left = Object::Create(object.name + " trail", object.Parent());
  left.scale = object.scale;
  Trail& trail = left.Add<Trail>();
  trail.tint = tint;
  trail.order = order;
  trail.seconds = seconds;
  trail.strokes = strokes;
  // Comes after Add, whose OnEnable would clear it.
  trail.way = way;
  trail.isLeft = true;
  trail.After(seconds, [&left] { left.Destroy(); });
}

void Trail::Draw(Pen& pen, const Place& place) {
  const double now = Time::now;
  // While game time stands still, no second point is added.
  if (!isLeft && (way.empty() || way.back().time < now)) way.push_back({object.World(), now});
  std::erase_if(way, [&](const Passed& passed) { return passed.time + double(seconds) < now; });
  static auto& pixels = *new std::vector<Vec2>;  // kept for its memory
  pixels.clear();
  const Place ground = GroundUnder(*this, place);
  // Newest first, so strokes start at the object.
  for (auto passed = way.rbegin(); passed != way.rend(); ++passed)
    pixels.push_back(ground.Moved(passed->world * kUnitsInWorldUnit).at);
  DrawStrokes(pen, strokes, pixels, place);
}
