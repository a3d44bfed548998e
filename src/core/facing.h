// Directions, and objects that turn towards a point of the world.
#pragma once
#include "engine/objects/object.h"

float AngleFromUp(Vec2 way);  // degrees counter-clockwise; up for no way at all

void FaceXAxisTo(Object& object, Vec2 point);  // for pictures that look to the right
void FaceYAxisTo(Object& object, Vec2 point);  // for pictures that look up
