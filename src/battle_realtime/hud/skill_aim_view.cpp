#include "battle_realtime/hud/skill_aim_view.h"

#include "battle_realtime/combat/areas.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/camera_controller.h"
#include "core/facing.h"

COMPONENT(SkillAimView)

namespace {
constexpr Color kPale{1, 1, 1, .55f};

Object& Wall() { return *UIGamePlay::Instance()->cancelSkill; }
}  // namespace

Ref<SkillAimView> SkillAimView::Create(const BaseActiveSkillData& skill, Object& caster) {
  Object& made = Object::Instantiate("cells/skill_aim", &*UIGamePlay::Instance()->skillAims);
  made.SetFirst();  // below the wall's shade
  auto& view = made.Get<SkillAimView>();
  view.skill = &skill;
  view.caster = caster;
  view.circle->size = Vec2{2, 2} * skill.radius * kUnitsInWorldUnit;
  view.band->size.y = skill.height * kUnitsInWorldUnit;
  view.circle->object.SetShown(skill.aim == SkillAim::CIRCLE);
  view.band->object.SetShown(skill.aim == SkillAim::HEIGHT);
  view.arrow->object.SetShown(skill.aim == SkillAim::DIRECTION);
  return view;
}

void SkillAimView::Begin(const Finger& finger) {
  object.Show();
  Wall().Show();
  MoveTo(finger);
}

void SkillAimView::MoveTo(const Finger& finger) {
  place = finger.World();
  PutOver(circle->object, place);
  PutOver(band->object, {View::camera.x, place.y});
  PutOver(arrow->object, caster->World());
  arrow->object.angle = AngleFromUp(place - caster->World());
}

void SkillAimView::OnFrame() {
  circle->tint = EnemiesWithin(place, skill->radius).empty() ? kPale : Color();
  band->tint = EnemiesInBand(place.y, skill->height).empty() ? kPale : Color();
}

bool SkillAimView::End(const Finger& finger) {
  const bool isOnField = CameraController::IsObjectInScreen(finger.World()) && !IsOver(Wall(), finger.pixel);
  Cancel();
  return isOnField;
}

void SkillAimView::Cancel() {
  object.Hide();
  if (!FindShown<SkillAimView>()) Wall().Hide();
}
