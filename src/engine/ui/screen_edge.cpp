#include "engine/ui/screen_edge.h"

#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll.h"

COMPONENT(ScreenEdge)

namespace {
constexpr float kUsualHeight = 1280;

template <class Sized>
void Grow(Object& object, float more) {
  if (Sized* sized = object.Find<Sized>()) sized->size.y += more;
}
}  // namespace

void ScreenEdge::Follow() {
  const float room = (View::pixels.y / View::PixelsInUnit() - kUsualHeight) / 2 * share;
  if (room == used) return;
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
