#include "battle_realtime/hud/skill_aim_view.h"

#include "battle_realtime/combat/areas.h"
#include "core/camera_controller.h"
#include "core/facing.h"

COMPONENT(SkillAimView)

namespace {
constexpr Color kPale{1, 1, 1, .55f};
}  // namespace

void SkillAimView::Begin(const BaseActiveSkillData& aimed, Vec2 from) {
  skill = &aimed;
  caster = from;
  circle->size = Vec2{2, 2} * skill->radius * kUnitsInWorldUnit;
  band->size.y = skill->height * kUnitsInWorldUnit;
  circle->object.SetShown(skill->aim == SkillAim::CIRCLE);
  band->object.SetShown(skill->aim == SkillAim::HEIGHT);
  arrow->object.SetShown(skill->aim == SkillAim::DIRECTION);
  object.Show();
}

void SkillAimView::MoveTo(const Finger& finger) {
  place = finger.World();
  PutOver(circle->object, place);
  PutOver(band->object, {View::camera.x, place.y});
  PutOver(arrow->object, caster);
  arrow->object.angle = AngleFromUp(place - caster);
}

void SkillAimView::OnFrame() {
  circle->tint = EnemiesWithin(place, skill->radius).empty() ? kPale : Color();
  band->tint = EnemiesInBand(place.y, skill->height).empty() ? kPale : Color();
}

bool SkillAimView::End(const Finger& finger) {
  const bool isOnField = CameraController::IsObjectInScreen(finger.World()) && !IsOver(*cancelSkill, finger.pixel);
  object.Hide();
  return isOnField;
}
