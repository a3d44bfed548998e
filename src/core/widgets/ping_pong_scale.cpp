#include "core/widgets/ping_pong_scale.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(PingPongScale)

void PingPongScale::Normalize() {
  if (!own) own = object.scale;
  rate = 1;
  object.scale = *own;
  isIncrease = isNormalize = false;
}

void PingPongScale::PlayAnimation(bool newIsLoop) {
  Normalize();
  isLoop = newIsLoop;
  isIncrease = true;
}

void PingPongScale::OnFrame() {
  if (!isIncrease && !isNormalize) return;
  const float step = scaleSpeed / std::sqrt(3.f) * (isRealTime ? Time::realFrame : Time::frame);
  rate = isIncrease ? std::min(rate + step, scaleRate) : std::max(rate - step, 1.f);
  object.scale = *own * rate;
  if (isIncrease && rate >= scaleRate) {
    isIncrease = false;
    isNormalize = true;
  } else if (isNormalize && rate <= 1) {
    isLoop ? PlayAnimation(true) : Normalize();
  }
}
