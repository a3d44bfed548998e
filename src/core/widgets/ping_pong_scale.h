// Grows and shrinks back: once, or again and again to ask for a tap.
//   "PingPongScale": { "isAutoAnimating": true, "scaleRate": 1.06, "scaleSpeed": 0.2 }          pulse->PlayAnimation();
#pragma once
#include <optional>

#include "engine/objects/object.h"

class PingPongScale : public Component {
public:
  bool isAutoAnimating = false;  // for as long as it exists
  float scaleSpeed = 3;          // a second, measured over three axes: a widget grows by 1.73
  float scaleRate = 1.3f;        // of its own scale
  bool isRealTime = false;       // goes on while the game is paused
  FIELDS(isAutoAnimating, scaleSpeed, scaleRate, AS(isRealTime, "realTime"))

  void PlayAnimation(bool isLoop = false);
  void Normalize();  // as large as it was made

  void OnCreate() override {
    if (isAutoAnimating) PlayAnimation(true);
  }
  void OnFrame() override;

private:
  std::optional<Vec2> own;  // scale; it may be asked to pulse before it first shows
  float rate = 1;           // of it, now
  bool isLoop = false, isIncrease = false, isNormalize = false;
};
