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

constexpr float kLow = 1062, kUsual = View::kUsualHeight, kHigh = 1600;  // canvas units, of the screen

float HowLow() { return std::clamp((kUsual - View::Height()) / (kUsual - kLow), 0.f, 1.f); }

// Takes the room that higher screens leave around a picture, and makes room on lower ones.
class GrowsWithScreen : public FollowsScreen {
public:
  float most = 1.4f;    // times its size, where a screen is 1600 units high
  float least = 1;      // ... and where it is as low as they come
  bool isFlat = false;  // it keeps its width
  FIELDS(most, least, isFlat)
  void OnCreate() override { own = object.scale; }
  void Follow() override {
    const float high = std::clamp((View::Height() - kUsual) / (kHigh - kUsual), 0.f, 1.f);
    const float times = 1 + (most - 1) * high + (least - 1) * HowLow();
    object.scale = own * Vec2{isFlat ? 1 : times, times};
  }

private:
  Vec2 own;  // scale
};
COMPONENT(GrowsWithScreen)

// Where the lowest screens have no room for what stands on others.
class OnLowScreens : public FollowsScreen {
public:
  float up = 0, right = 0, shorter = 0;  // canvas units; a list or a picture may get shorter
  float closer = 0;                      // a grid's rows stand nearer to each other
  std::string hides;                     // who beside it gives way; itself it would never hear that there is room again
  FIELDS(up, right, shorter, closer, hides)
  void Follow() override {
    if (!hides.empty()) object.Parent()->Part(hides).SetShown(HowLow() < kBarely);
    const float more = HowLow() - used;
    if (more == 0) return;
    used += more;
    object.position += Vec2{right, up} * more;
    if (closer != 0) {
      object.Get<Grid>().gap.y -= closer * more;
      object.Get<Grid>().Arrange();
    }
    if (shorter == 0) return;
    Scroll* list = object.Find<Scroll>();
    (list ? list->size : object.Get<Image>().size).y -= shorter * more;
  }

private:
  static constexpr float kBarely = .1f;
  float used = 0;  // from 0 to 1
};
COMPONENT(OnLowScreens)

// A board whose parts move together on low screens by OnLowScreens, so that it stays larger there:
//   { "name": "middle", "BoardBetweenBars": { "fromTop": 15, "fromBottom": 40 }, "children": [
class BoardBetweenBars : public BetweenBars {
public:
  float fromTop = 0, fromBottom = 0;  // what they leave free on the lowest screens, in units of the board
  float wins = 24;                    // canvas units, from the buttons below, which are less high on those
  FIELDS_OF(BetweenBars, fromTop, fromBottom, wins)
  void Follow() override {
    const float low = HowLow(), less = std::max(0.f, kUsual - View::Height()) / 2;
    const float highest = top - fromTop * low, lowest = bottom + fromBottom * low;
    const float size = (top - bottom - 2 * less + wins * low) / (highest - lowest);
    object.scale = {size, size};
    object.position.y = top - less - highest * size;
  }
};
COMPONENT(BoardBetweenBars)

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
