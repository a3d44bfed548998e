#include "battle_realtime/hud/area_control_turret.h"

#include "battle_realtime/turrets/base_turret.h"
#include "core/event_dispatcher.h"
#include "core/ids/profile.h"

COMPONENT(AreaControlTurret)

void AreaControlTurret::OnCreate() {
  Listen(EventID::CompleteTutorial, *this, [this](TutorialType lesson) {
    if (lesson == TutorialType::CONTROL_TURRET) tutorialControl->Show();
  });
  Listen(EventID::ToggleAutoFire, *this, [this](bool) { tutorialControl->Hide(); });
}

void AreaControlTurret::OnPress(const Finger& finger) {
  tutorialControl->Hide();
  if (turret && !isDragging) turret->ManualAim(finger.World(), TurretAim::DRAG);
}

void AreaControlTurret::OnRelease(const Finger& finger) {
  if (turret && !isDragging) turret->ManualAim(finger.World(), TurretAim::TAP);
}

void AreaControlTurret::OnDragStart(const Finger& finger) {
  isDragging = true;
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
