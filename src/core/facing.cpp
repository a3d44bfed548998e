#include "core/facing.h"

float AngleFromUp(Vec2 way) { return way.Length() > 1e-5f ? std::atan2(-way.x, way.y) / kRadians : 0; }

void FaceXAxisTo(Object& object, Vec2 point) {
  const Vec2 way = point - object.World();
  const float wanted = way.Length() > 1e-5f ? std::atan2(way.y, way.x) / kRadians : 0;
  object.angle += wanted - object.WorldAngle();
}

void FaceYAxisTo(Object& object, Vec2 point) {
  FaceXAxisTo(object, point);
  object.angle -= 90;
}
