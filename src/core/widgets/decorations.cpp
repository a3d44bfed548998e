// What widgets do by themselves, set in their layouts only: "AutoRotate": { "isClockwise": true }
#include <algorithm>

#include "engine/draw/view.h"
#include "engine/engine.h"

namespace {
class AutoHide : public Component {
public:
  float timeHide = 1;  // seconds from its showing on
  FIELDS(timeHide)
  void OnEnable() override { time = timeHide; }
  void OnFrame() override {
    if (time <= 0) return;
    time -= Time::frame;
    if (time <= 0) object.Hide();
  }

private:
  float time = 0;
};
COMPONENT(AutoHide)

ENUM(RotateAxis, X, Y, Z)

class AutoRotate : public Component {
public:
  RotateAxis axis = RotateAxis::Z;  // about X or Y it gets flat and wide again
  float speed = 100;                // degrees a second
  bool isClockwise = false;
  FIELDS(axis, speed, isClockwise)
  void OnCreate() override { own = object.scale; }
  void OnFrame() override {
    const float step = (isClockwise ? -speed : speed) * Time::frame;
    turned += step;
    if (axis == RotateAxis::Z)
      object.angle += step;
    else
      object.scale =
          own * (axis == RotateAxis::X ? Vec2{1, std::cos(turned * kRadians)} : Vec2{std::cos(turned * kRadians), 1});
  }

private:
  Vec2 own;  // scale
  float turned = 0;
};
COMPONENT(AutoRotate)

// Takes the room that higher screens leave around a picture.
class GrowsWithScreen : public Component {
public:
  float most = 1.4f;  // times its size, where a screen is 1600 units high
  FIELDS(most)
  void OnCreate() override { own = object.scale; }
  void OnFrame() override {
    constexpr float kUsual = 1280, kHigh = 1600;
    const float height = View::pixels.y / View::PixelsInUnit();
    const float share = std::clamp((height - kUsual) / (kHigh - kUsual), 0.f, 1.f);
    object.scale = own * (1 + (most - 1) * share);
  }

private:
  Vec2 own;  // scale
};
COMPONENT(GrowsWithScreen)

class PingPongAlpha : public Component {
public:
  float alphaMin = .4f, alphaMax = 1;
  float flashSpeed = 1;     // alpha a second
  bool isRealTime = false;  // goes on while the game is paused
  FIELDS(alphaMin, alphaMax, flashSpeed, AS(isRealTime, "realTime"))
  void OnCreate() override {
    if (!object.Find<Group>()) object.Add<Group>();
  }
  void OnFrame() override {
    float& alpha = object.Get<Group>().alpha;
    const float step = flashSpeed * (isRealTime ? Time::realFrame : Time::frame);
    alpha = isFlashingToMin ? std::max(alpha - step, alphaMin) : std::min(alpha + step, alphaMax);
    if (alpha == (isFlashingToMin ? alphaMin : alphaMax)) isFlashingToMin = !isFlashingToMin;
  }

private:
  bool isFlashingToMin = false;
};
COMPONENT(PingPongAlpha)
}  // namespace
