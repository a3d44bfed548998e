#include "engine/ui/fingers.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/ui/costs.h"
#include "engine/ui/input.h"

namespace {
constexpr float kDragBegins = 14;  // canvas units; less is a tap by an unsteady finger
constexpr float kWanders = 100;    // canvas units; more is a swipe, also where nothing can be dragged
constexpr float kSameSpot = 40;    // canvas units between the taps of a double one
constexpr double kDoubleTap = .3;  // seconds between them
constexpr double kTapOn = .45;     // between those of who taps on and on
constexpr double kUnseen = 1;      // since something has come up under them

struct Held {  // what a finger holds, until it is hidden or gone
  Lease lease;
  Touchable* Get() const { return lease.Valid() ? static_cast<Touchable*>(lease.Owner()) : nullptr; }
  void Set(Touchable* touchable) { lease = touchable ? Lease(*touchable, Lease::HIDDEN) : Lease(); }
};

struct FingerDown {
  Finger finger;
  double since = 0;
  bool tapsNothing = false;
  Held pressed, dragged;
};
std::map<int, FingerDown> fingersDown;
Vec2 lastTouch;
struct Tap {
  Ref<Touchable> met;      // nobody, when a shield caught it
  Ref<Touchable> heardBy;  // nobody either, when it came too early
  Vec2 pixel;
  double at = 0;
};
Tap lastHeard;
std::vector<Tap> lastTaps;  // all of the last moment

template <class Call>
void Tell(Touchable* touchable, const char* what, const Call& call) {
  if (touchable) GuardHook(what, *touchable, [&] { call(*touchable); });
}

bool IsDragged(const Touchable& touchable) {
  return std::any_of(fingersDown.begin(), fingersDown.end(),
                     [&](const auto& down) { return down.second.dragged.Get() == &touchable; });
}

Touchable* FindPressed(Vec2 pixel) {
  Touchable* pressed = FindTouchable(pixel);
  for (Touchable* above = pressed; above; above = TouchableOn(above->object.Parent()))
    if (above->TakesPresses()) return above;
  return pressed;
}

bool IsWithin(const Tap& last, double pause) { return Time::real - last.at < pause; }

bool IsSoonAfter(const Tap& last, double pause, Vec2 pixel) {
  return IsWithin(last, pause) && (pixel - last.pixel).Length() < kSameSpot * View::PixelsInUnit();
}

// The second of a double tap is not meant for what the first one has brought up there. Nor is any tap of who taps on
// and on there meant for something that costs, whatever has become of what he began with, until he must have seen it.
// What costs money waits until he pauses. A button that takes something else than before is another one.
bool IsHasty(Vec2 pixel, const Touchable* pressed) {
  const auto isMeantForAnother = [=](const Tap& last, double pause, Ref<Touchable> Tap::* meant) {
    return IsSoonAfter(last, pause, pixel) &&
           (FindPressed(last.pixel) != (last.*meant).Get() || (pressed && Costs::HaveChanged(*pressed, last.at)));
  };
  if (!pressed || !Costs::AreOn(*pressed))
    return lastHeard.heardBy && isMeantForAnother(lastHeard, kDoubleTap, &Tap::heardBy);
  return std::ranges::any_of(lastTaps,
                             [=](const Tap& last) { return isMeantForAnother(last, kTapOn, &Tap::heardBy); }) &&
         (Costs::AreOn(*pressed, true) ||
          std::ranges::any_of(lastTaps, [=](const Tap& last) { return isMeantForAnother(last, kUnseen, &Tap::met); }));
}

void Remember(const Tap& tap) {
  if (tap.heardBy) lastHeard = tap;
  std::erase_if(lastTaps, [](const Tap& last) { return !IsWithin(last, kUnseen); });
  lastTaps.push_back(tap);
}

Touchable* FindDragged(Object* object, Vec2 direction) {
  Touchable* atEnd = nullptr;
  for (; object; object = object->Parent())
    for (const auto& component : EngineAccess::Components(*object)) {
      auto* touchable = dynamic_cast<Touchable*>(component.get());
      if (!touchable || !touchable->Enabled() || IsDragged(*touchable) || !touchable->TakesDrag(direction)) continue;
      if (!touchable->IsAtEnd(direction)) return touchable;
      if (!atEnd) atEnd = touchable;
    }
  return atEnd;
}

// What gives way under a finger moves the smaller buttons on it, too: one that comes under a quiet finger isn't meant.
bool IsStillOn(const Touchable& pressed, const Finger& finger) {
  const Touchable* met = FindTouchable(finger.pixel, &pressed);
  const bool isQuiet = (finger.pixel - finger.start).Length() < kDragBegins * View::PixelsInUnit();
  while (met && met != &pressed && isQuiet) met = TouchableOn(met->object.Parent());
  return met == &pressed;
}

void Follow(FingerDown& down, Vec2 pixel) {
  const Vec2 way = pixel - down.finger.pixel;
  down.finger.moved = Vec2{way.x, -way.y} * (1 / View::PixelsInUnit());
  down.finger.pixel = pixel;
  down.finger.seconds = Time::real - down.since;
}

void BeginDrag(FingerDown& down) {
  const Vec2 way = down.finger.pixel - down.finger.start;
  if (way.Length() < kDragBegins * View::PixelsInUnit()) return;
  Touchable* pressed = down.pressed.Get();
  Touchable* dragged = FindDragged(&pressed->object, Vec2{way.x, -way.y}.Normal());
  if (!dragged) return;
  down.dragged.Set(dragged);
  down.pressed.Set(nullptr);
  const Finger finger = down.finger;
  Tell(pressed, "OnRelease", [&](Touchable& touchable) { touchable.OnRelease(finger); });
  Tell(down.dragged.Get(), "OnDragStart", [&](Touchable& touchable) { touchable.OnDragStart(finger); });
}

void LoseFinger(int id) {
  const auto lost = fingersDown.extract(id);
  if (!lost) return;
  const FingerDown& down = lost.mapped();
  Tell(down.dragged.Get(), "OnDragLost", [](Touchable& touchable) { touchable.OnDragLost(); });
  Tell(down.pressed.Get(), "OnRelease", [&](Touchable& touchable) { touchable.OnRelease(down.finger); });
}
}  // namespace

Vec2 LastTouch() { return lastTouch; }
bool IsTouched() { return !fingersDown.empty(); }

void PutFinger(int id, Vec2 pixel) {
  lastTouch = pixel;
  LoseFinger(id);  // lifted outside of the window, where nobody saw it
  FingerDown& down = fingersDown[id] = {};
  down.finger = {.pixel = pixel, .start = pixel, .id = id};
  down.since = Time::real;
  Touchable* pressed = FindPressed(pixel);
  down.tapsNothing = IsHasty(pixel, pressed) || (pressed && pressed->TakesPresses());  // a list is only stopped
  down.pressed.Set(pressed);
  const Finger finger = down.finger;
  Tell(down.pressed.Get(), "OnPress", [&](Touchable& touchable) { touchable.OnPress(finger); });
  FingerPressed()(finger);
}

void MoveFinger(int id, Vec2 pixel) {
  const auto found = fingersDown.find(id);
  if (found == fingersDown.end()) return;  // a mouse without a pressed button
  lastTouch = pixel;
  FingerDown& down = found->second;
  Follow(down, pixel);
  if (down.pressed.Get()) BeginDrag(down);
  const Finger finger = down.finger;
  Tell(down.dragged.Get(), "OnDrag", [&](Touchable& touchable) { touchable.OnDrag(finger); });
}

void LiftFinger(int id, Vec2 pixel) {
  MoveFinger(id, pixel);
  const auto found = fingersDown.find(id);
  if (found == fingersDown.end()) return;
  const FingerDown down = found->second;
  fingersDown.erase(found);
  const Finger& finger = down.finger;
  Tell(down.dragged.Get(), "OnDrop", [&](Touchable& touchable) { touchable.OnDrop(finger); });
  Touchable* pressed = down.pressed.Get();
  const bool isSwipe = (pixel - finger.start).Length() > kWanders * View::PixelsInUnit();
  const bool isTap = pressed && !down.tapsNothing && !isSwipe && IsStillOn(*pressed, finger);
  if (!down.dragged.Get()) Remember({pressed, isTap ? pressed : nullptr, finger.start, Time::real});
  Tell(pressed, "OnRelease", [&](Touchable& touchable) { touchable.OnRelease(finger); });
  if (isTap) Tell(down.pressed.Get(), "OnTap", [&](Touchable& touchable) { touchable.OnTap(finger); });
  FingerReleased()(finger);
}

void LoseFingers() {
  while (!fingersDown.empty()) LoseFinger(fingersDown.begin()->first);
}

void ForgetFingers() {
  fingersDown.clear();
  lastTouch = {};
  lastHeard = {};
  lastTaps.clear();
}

const Finger* FindFinger(int id) {
  const auto found = fingersDown.find(id);
  return found == fingersDown.end() ? nullptr : &found->second.finger;
}
