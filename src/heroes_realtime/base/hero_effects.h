// What several heroes show in the same way.
#pragma once
#include "engine/objects/object.h"

void ShowThunderbolt(Vec2 place);  // out of the sky
void ShowSmokeLine(Vec2 from, Vec2 to);
