// Values that change smoothly over a short time.
#pragma once
#include <functional>

#include "engine/base/enums.h"

ENUM(Ease, LINEAR, OUT_QUAD, IN_QUAD, IN_OUT_QUAD, OUT_BACK, IN_BACK, OUT_CUBIC)

float Eased(Ease ease, float part);  // 0 to 1; the back eases leave that range on the way

using TweenStep = std::function<void(float part)>;  // 0 to 1, eased; the last call is exactly 1
struct TweenOptions {
  Ease ease = Ease::OUT_QUAD;
  float delay = 0;
  std::function<void()> done = nullptr;
  bool realTime = false;  // goes on while the game is paused
};
