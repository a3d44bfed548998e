#include "engine/effects/camera_shake.h"

#include "engine/base/random.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(CameraShake)

void CameraShake::Shake(ShakeKind kind) {
  switch (kind) {
    case ShakeKind::NONE: return;
    case ShakeKind::LIGHT: return Shake(.05f, .15f);
    case ShakeKind::MEDIUM: return Shake(.1f, .2f);
    case ShakeKind::HEAVY: return Shake(.3f, .3f);
  }
}

void CameraShake::Shake(float newStrength, float seconds) {
  strength = newStrength;
  secondsLeft = seconds;
}

void CameraShake::OnLateFrame() {
  if (Time::frame <= 0) return;
  View::shake = secondsLeft > 0 ? looks.InCircle() * strength : Vec2{};
  secondsLeft -= Time::frame;
}

void CameraShake::OnDisable() {
  secondsLeft = 0;
  View::shake = {};
}
