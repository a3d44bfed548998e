// The camera of a scene: models/camera. How it fits the screen is View's to tell (engine/draw/view.h).
//   CameraController::Instance()->AddShake(CameraShakeType::Heavy);
#pragma once
#include "core/singleton.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"

ENUM(CameraShakeType, None, Light, Medium, Heavy)

class CameraController : public Singleton<CameraController> {
public:
  // Ends of the world that a shake never looks beyond.
  float marginLeft = -1000, marginRight = 1000, marginTop = 1000, marginBottom = -1000;
  float decreaseFactor = 1;  // how fast a shake runs out

  // A new shake takes the place of one that still runs. It stands still while the game is paused.
  void AddShake(CameraShakeType type);  // None changes nothing
  void AddShake(float amount, float seconds);
  Vec2 ClampPosition(Vec2 camera) const;

  // Points of the world; a shake moves none of them.
  static Vec2 GetTopLeftPosition() { return {View::Left(), View::Top()}; }
  static Vec2 GetTopRightPosition() { return {View::Right(), View::Top()}; }
  static bool IsObjectInScreen(Vec2 world) { return View::Holds(world); }  // edges included

  void ShowFxUI(bool on);  // the season's weather, over the world

  FIELDS(fxUI, marginLeft, marginRight, marginTop, marginBottom, decreaseFactor)
  void OnLateFrame() override;
  void OnDisable() override;

private:
  Ref<Object> fxUI;
  float shakeAmount = 0, shakeDuration = 0;  // world units and seconds
};
