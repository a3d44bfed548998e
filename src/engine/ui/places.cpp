#include "engine/ui/places.h"

#include "engine/draw/frames.h"
#include "engine/draw/view.h"

namespace {
// Canvases stand still while the camera moves over the world.
Vec2 OriginOf(const Object& object) { return object.FindAbove<Canvas>() ? View::camera : Vec2{}; }

// A visual measures itself in canvas units, also when it stands in the world.
Box OwnBox(const Object& object) {
  const float unit = object.FindAbove<Canvas>() ? 1 : 1 / kUnitsInWorldUnit;
  return BoxOf(object).Scaled({unit / object.scale.x, unit / object.scale.y});
}
}  // namespace

Vec2 PlaceOn(const Object& object, Vec2 pixel) { return object.ToLocal(View::ToWorld(pixel) - OriginOf(object)); }

Vec2 WorldBehind(const Object& widget) { return widget.World() + OriginOf(widget); }

void PutOver(Object& widget, Vec2 world) { widget.SetWorld(world - OriginOf(widget)); }

Box RoomOf(const Object& widget, const Object& on) {
  const Box own = OwnBox(widget);
  const Vec2 way = OriginOf(widget) - OriginOf(on);
  return {on.ToLocal(widget.ToWorld(own.low) + way), on.ToLocal(widget.ToWorld(own.high) + way)};
}

bool IsOver(const Object& object, Vec2 pixel) {
  const Vec2 place = PlaceOn(object, pixel);
  const Box box = OwnBox(object);
  return place.x >= box.low.x && place.x <= box.high.x && place.y >= box.low.y && place.y <= box.high.y;
}
