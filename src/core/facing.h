// Turns objects towards a point of the world.
#pragma once
#include "engine/objects/object.h"

void FaceXAxisTo(Object& object, Vec2 point);  // for pictures that look to the right
void FaceYAxisTo(Object& object, Vec2 point);  // for pictures that look up
