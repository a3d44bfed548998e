#include "core/camera_controller.h"

#include "engine/base/random.h"
#include "engine/objects/clock.h"

COMPONENT(CameraController)

void CameraController::AddShake(CameraShakeType type) {
  switch (type) {
    case CameraShakeType::None: return;
    case CameraShakeType::Light: return AddShake(.05f, .15f);
    case CameraShakeType::Medium: return AddShake(.1f, .2f);
    case CameraShakeType::Heavy: return AddShake(.3f, .3f);
  }
  AddShake(0, 0);
}

void CameraController::AddShake(float amount, float seconds) {
  shakeAmount = amount;
  shakeDuration = seconds;
}

Vec2 CameraController::ClampPosition(Vec2 camera) const {  // right and bottom win where the world is too small
  const Vec2 half = View::Half();
  camera.x = std::min(std::max(camera.x, marginLeft + half.x), marginRight - half.x);
  camera.y = std::max(std::min(camera.y, marginTop - half.y), marginBottom + half.y);
  return camera;
}

void CameraController::OnLateFrame() {
  if (Time::frame <= 0) return;
  const bool isShaking = shakeDuration > 0;
  const Vec2 shaken = isShaking ? ClampPosition(View::camera + looks.InCircle() * shakeAmount) : View::camera;
  View::shake = View::camera - shaken;  // the world moves the other way
  shakeDuration = isShaking ? shakeDuration - Time::frame * decreaseFactor : 0;
}

void CameraController::OnDisable() {
  shakeDuration = 0;
  View::shake = {};
}

void CameraController::ShowFxUI(bool on) {
  if (fxUI) fxUI->SetShown(on);
}
