// The look of the tesla's beam and of its forks: a Line that takes a new jagged shape many times a second.
#pragma once
#include "engine/objects/model.h"

class TeslaLightning : public Component {
public:
  void Join(Vec2 start, Vec2 end);  // in the world; every frame while it is shown

  int generations = 6;       // each one halves all pieces
  float duration = .05f;     // of one shape, in seconds
  float chaosFactor = .15f;  // how far its middle may stray, as a share of its length
  FIELDS(generations, duration, chaosFactor)
  void OnDisable() override { timer = 0; }

private:
  float timer = 0;  // until the next shape
};

// Moves the middle of every piece aside, half as far in each generation.
std::vector<Vec2> GenerateLightningBolt(Vec2 start, Vec2 end, int generations, float chaosFactor);
