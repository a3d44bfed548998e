#include "battle_realtime/hud/area_control_turret.h"

#include "battle_realtime/turrets/base_turret.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/profile.h"

COMPONENT(AreaControlTurret)

void AreaControlTurret::OnCreate() {
  Listen(EventID::CompleteTutorial, *this, [this](TutorialType lesson) {
    if (lesson == TutorialType::CONTROL_TURRET) tutorialControl->Show();
  });
  Listen(EventID::ToggleAutoFire, *this, [this](bool) { tutorialControl->Hide(); });
}

void AreaControlTurret::OnTap(const Finger& finger) {
  if (isDragging) return;
  tutorialControl->Hide();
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
