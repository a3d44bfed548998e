// Named timelines with marks that call code: "attack" at 0.2 s lets the blow land. They run the same without a picture.
#pragma once
#include <array>

#include "engine/base/ordered_map.h"
#include "engine/objects/object.h"

struct Clip {
  float length = 1;
  Dictionary<float> marks;  // seconds from the start
  FIELDS(length, marks)
};

// Plays clips on two tracks side by side.
class Clips : public Component {
public:
  Dictionary<Clip> clips;
  FIELDS(clips)
};

void StepClips();
