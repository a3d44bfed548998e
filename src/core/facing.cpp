#include "core/facing.h"

void FaceXAxisTo(Object& object, Vec2 point) {
  const Vec2 way = point - object.World();
  const float wanted = way.Length() > 1e-5f ? std::atan2(way.y, way.x) / kRadians : 0;
  object.angle += wanted - object.WorldAngle();
}

void FaceYAxisTo(Object& object, Vec2 point) {
  FaceXAxisTo(object, point);
  object.angle -= 90;
}
