// The camera of a scene: models/camera. What it shows of the world is View's to tell (engine/draw/view.h).
//   CameraController::Instance()->AddShake(ShakeKind::HEAVY);
#pragma once
#include "core/singleton.h"
#include "engine/effects/camera_shake.h"
#include "engine/objects/model.h"

class CameraController : public Singleton<CameraController> {
public:
  // A new shake takes the place of one that still runs.
  void AddShake(ShakeKind kind) { object.Get<CameraShake>().Shake(kind); }
  void AddShake(float strength, float seconds) { object.Get<CameraShake>().Shake(strength, seconds); }

  void ShowFxUI(bool on) { fxUI->SetShown(on); }  // the season's weather, over the world

  FIELDS(fxUI)

private:
  Ref<Object> fxUI;
};
