#include "battle_realtime/hud/area_control_turret.h"

#include "battle_realtime/turrets/base_turret.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/profile.h"
#include "data/modes/dynamic_value.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(AreaControlTurret)

namespace {
constexpr float kPatience = 4;  // seconds without a touch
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
  if (isDragging || DynamicValue::Instance().isAutoFire || TutorialController::IsActivating()) lastTouch = Time::now;
  if (TutorialController::CurTutorialType() == TutorialType::SWITCH_AUTO_MODE)
    tutorialControl->Hide();  // it has a hand
  if (remindsToAim && Time::now > lastTouch + double(kPatience)) tutorialControl->Show();
}

void AreaControlTurret::OnTap(const Finger& finger) {
  if (isDragging) return;
  tutorialControl->Hide();
  lastTouch = Time::now;
  if (turret) turret->ManualAim(finger.World(), TurretAim::TAP);
}

void AreaControlTurret::OnDragStart(const Finger& finger) {
  isDragging = true;
  tutorialControl->Hide();
  OnDrag(finger);
}

// Outside the field the turret keeps its last aim.
void AreaControlTurret::OnDrag(const Finger& finger) {
  if (turret && IsOver(object, finger.pixel)) turret->ManualAim(finger.World(), TurretAim::DRAG);
}

void AreaControlTurret::StopDrag() {
  isDragging = false;
  if (turret) turret->StopManualAim();
}
