// Where something that comes up by itself, in the middle between the screen's sides, hides least of it.
#pragma once
#include "engine/engine.h"

// On what his touches change, as a hero's numbers: he looks there while he reads how it went.
//   { "name": "numbers", "StaysInSight": {}, "children": [
class StaysInSight : public Component {};

struct ClearHeightSearch {
  Vec2 half;                          // of what comes up; all in canvas units from the screen's middle
  float fromEdge;                     // so far its middle stays from the screen's upper and lower edge
  float keepLow, keepHigh;            // it leaves this alone, and rather stands near it
  float spareLow = 0, spareHigh = 0;  // ... and this, wherever it stands
  float overhang = 0;                 // its head stands out so far above it, and hides nothing that stays in sight
  float air = 0;                      // between the two, unless it would hide more than that is worth
};
// None when there is no room at all. What is on `own` doesn't count.
std::optional<float> FindClearHeight(const Object& own, const ClearHeightSearch& search);
