/*
 * Flies a card to a point above its resting place, then drops, straightens and shrinks it all at
 * once.
 */
#include "shop/chests/summon_card_tween.h"

COMPONENT(SummonCardTween)

void SummonCardTween::MoveToSummonPoint(const StartPoint& start) {
  constexpr float kLargerInFlight = 1.2f;
  object.position = start.at;
  object.angle = start.angle;
  object.scale = {kLargerInFlight, kLargerInFlight};
  Start(Move(start.delay));
}

Routine SummonCardTween::Move(float delay) {
  constexpr float kAbove = 130;
  co_await Seconds(delay);
  co_await MoveLocal(object, endPosition + Vec2{0, kAbove}, moveDuration);
  MoveLocal(object, endPosition, moveDuration / 2);
  // Turns in proportion to what is left: from 90 degrees, half way gives 45.
  Animate(object, rotateDuration, [this, from = object.angle](float part) { object.angle = from * (1 - part); });
  ScaleTo(object, {1, 1}, scaleDuration);
}
