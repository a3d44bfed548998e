#include "battle_realtime/hud/area_control_turret.h"

#include <algorithm>

#include "battle_realtime/turrets/base_turret.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/profile.h"
#include "data/modes/dynamic_value.h"
#include "engine/ui/fingers.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(AreaControlTurret)

namespace {
constexpr float kPatience = 4;  // seconds without a touch
constexpr float kLies = .15f;   // seconds after which a finger that lies still leads the turret
constexpr float kHolds = .5f;   // ... after which it has led it: one that is lifted sooner has tapped, if slowly
}  // namespace

void AreaControlTurret::OnCreate() {
  Listen(EventID::CompleteTutorial, *this, [this](TutorialType lesson) {
    if (lesson == TutorialType::CONTROL_TURRET) tutorialControl->Show();
  });
  Listen(EventID::ToggleAutoFire, *this, [this](bool) { tutorialControl->Hide(); });
  Listen(EventID::EndGame, *this, [this] {
    remindsToAim = false;
    tutorialControl->Hide();
  });
}

void AreaControlTurret::RemindToAim() {
  remindsToAim = true;
  lastTouch = Time::now;
}

void AreaControlTurret::OnFrame() {
  hasHeld = false;
  LeadByStillFinger();
  if (DynamicValue::Instance().isAutoFire || TutorialController::IsActivating()) lastTouch = Time::now;
  if (TutorialController::CurTutorialType() == TutorialType::SWITCH_AUTO_MODE)
    tutorialControl->Hide();  // it has a hand
  if (remindsToAim && Time::now > lastTouch + double(kPatience)) tutorialControl->Show();
}

void AreaControlTurret::OnDisable() {
  presses.clear();
  if (dragged) StopDrag();
}

// It says nothing by itself, and the turret may have been doing something else meanwhile.
void AreaControlTurret::LeadByStillFinger() {
  const auto lying = std::ranges::find_if(presses.rbegin(), presses.rend(),
                                          [](const Press& press) { return Time::now >= press.since + kLies; });
  if (!dragged && lying == presses.rend()) return;
  lastTouch = Time::now;
  tutorialControl->Hide();
  const Press& leader = dragged ? *dragged : *lying;
  const Finger* finger = FindFinger(leader.finger);
  if (finger && turret && (leader.since > lastTap || !turret->IsManualAim())) Lead(*finger);
}

// Outside the field the turret keeps its last aim.
void AreaControlTurret::Lead(const Finger& finger) {
  if (turret && IsOver(object, finger.pixel)) turret->ManualAim(finger.World(), TurretAim::DRAG);
}

void AreaControlTurret::OnPress(const Finger& finger) { presses.push_back({finger.id, Time::now}); }

void AreaControlTurret::OnRelease(const Finger& finger) {
  const auto press = std::ranges::find(presses, finger.id, &Press::finger);
  if (press == presses.end()) return;
  const bool hasLain = Time::now >= press->since + kLies;
  hasHeld = Time::now >= press->since + kHolds;
  presses.erase(press);
  if (hasLain && !dragged && turret) turret->StopManualAim();
}

void AreaControlTurret::OnTap(const Finger& finger) {
  if (dragged || hasHeld) return;
  tutorialControl->Hide();
  lastTouch = lastTap = Time::now;
  if (turret) turret->ManualAim(finger.World(), TurretAim::TAP);
}

void AreaControlTurret::OnDragStart(const Finger& finger) {
  tutorialControl->Hide();
  OnDrag(finger);
}

void AreaControlTurret::OnDrag(const Finger& finger) {
  dragged = {finger.id, Time::now};
  Lead(finger);
}

void AreaControlTurret::StopDrag() {
  dragged.reset();
  if (turret) turret->StopManualAim();
}
