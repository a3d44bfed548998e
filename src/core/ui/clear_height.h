// Where something that comes up by itself, in the middle between the screen's sides, hides least of it.
#pragma once
#include "engine/engine.h"

struct ClearHeightSearch {
  Vec2 half;                // of what comes up; all in canvas units from the screen's middle
  float fromEdge;           // so far its middle stays from the screen's upper and lower edge
  float keepLow, keepHigh;  // it leaves this alone, and rather stands near it
  float air = 0;            // between the two
};
// None when there is no room at all. What is on `own` doesn't count.
std::optional<float> FindClearHeight(const Object& own, const ClearHeightSearch& search);
