// Deals a card: it flies to above the place that it has in the layout, then drops and turns into it.
//   card.Get<SummonCardTween>().MoveToSummonPoint({.at = deck, .delay = 0.02f * index});
#pragma once
#include "engine/engine.h"

class SummonCardTween : public Component {
public:
  struct StartPoint {
    Vec2 at;
    float angle = 0;
    float delay = 0;  // it lies there so long
  };
  void MoveToSummonPoint(const StartPoint& start);

  float moveDuration = .25f, rotateDuration = .12f, scaleDuration = .12f;
  FIELDS(moveDuration, rotateDuration, scaleDuration)
  void OnCreate() override { endPosition = object.position; }

private:
  Vec2 endPosition;

  Routine Move(float delay);
};
