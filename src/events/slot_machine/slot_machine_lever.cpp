/*
 * Moves the lever by finger or by itself. A drag holds it; once let go, OnFrame takes it back to
 * 0, or after Swing first down to 1.
 */
#include "events/slot_machine/slot_machine_lever.h"

#include "engine/objects/clock.h"

COMPONENT(SlotMachineLever)

void SlotMachineLever::Show(float newDown) {
  constexpr float kLowest = -.9f;  // it turns over, seen from the front
  down = std::clamp(newDown, 0.f, 1.f);
  object.scale.y = std::lerp(1, kLowest, down);
}

void SlotMachineLever::Swing() { isFalling = true; }

void SlotMachineLever::OnDisable() {
  isHeld = isFalling = false;
  Show(0);
}

void SlotMachineLever::OnFrame() {
  constexpr float kFalls = .18f, kRises = .35f;  // seconds
  if (isHeld || (down == 0 && !isFalling)) return;
  Show(down + Time::frame / (isFalling ? kFalls : -kRises));
  // Show clamps, so `down` reaches exactly 1 and the rise begins with the next frame.
  if (down == 1) isFalling = false;
}

void SlotMachineLever::OnDragStart(const Finger&) {
  isHeld = true;
  isFalling = false;
}

void SlotMachineLever::OnDrag(const Finger& finger) {
  constexpr float kWay = 350;  // canvas units that its knob goes
  // A finger going down has a negative y, so 175 units downwards add half the way.
  Show(down - finger.moved.y / kWay);
}

void SlotMachineLever::OnDrop(const Finger&) {
  constexpr float kEnough = .3f;
  isHeld = false;
  if (down >= kEnough) pulled();
}
