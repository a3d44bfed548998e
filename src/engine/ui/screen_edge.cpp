/*
 * Fits objects to screens higher or lower than usual, by half the difference in height: ScreenEdge
 * shifts or stretches its object, BetweenBars shrinks and moves a whole group.
 */
#include "engine/ui/screen_edge.h"

#include <algorithm>

#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll.h"

COMPONENT(ScreenEdge)
COMPONENT(BetweenBars)

namespace {
// How much higher than usual the screen is, above and below each, in canvas units.
float Room() { return (View::Height() - View::kUsualHeight) / 2; }

template <class Sized>
void Grow(Object& object, float more) {
  if (Sized* sized = object.Find<Sized>()) sized->size.y += more;
}
}  // namespace

void ScreenEdge::Follow() {
  const float room = Room() < 0 && object.FindAbove<BetweenBars>() ? 0 : Room() * share;
  if (room == used) return;
  // Only the change since the last call is applied, so a second call on the same screen adds
  // nothing and moves made by others are kept.
  const float more = room - std::exchange(used, room);
  const float unit = object.FindAbove<Canvas>() ? 1 : 1 / kUnitsInWorldUnit;
  if (side == ScreenSide::TOP) object.position.y += more * unit;
  if (side == ScreenSide::BOTTOM) object.position.y -= more * unit;
  if (side != ScreenSide::BOTH) return;
  Grow<Image>(object, 2 * more);
  Grow<Area>(object, 2 * more);
  Grow<Scroll>(object, 2 * more);
  Grow<Window>(object, 2 * more);
}

void BetweenBars::Follow() {
  const float less = std::max(0.f, -Room()), usual = top - bottom;
  // With the default edges and a screen 100 lower than usual, less is 50: 1020 units shrink to
  // 920, a scale of about .9, and the edges land at 470 and -450.
  const float size = (usual - 2 * less) / usual;
  object.scale = {size, size};
  object.position.y = top - less - top * size;
}
