#include "battle_realtime/hud/skill_aim_view.h"

COMPONENT(SkillAimView)

void SkillAimView::Begin(const BaseActiveSkillData& skill, Vec2 from) {
  aim = skill.aim;
  caster = from;
  circle->size = Vec2{2, 2} * skill.radius * kUnitsInWorldUnit;
  band->size.y = skill.height * kUnitsInWorldUnit;
  circle->object.SetShown(aim == SkillAim::CIRCLE);
  band->object.SetShown(aim == SkillAim::HEIGHT);
  arrow->object.SetShown(aim == SkillAim::DIRECTION);
  object.Show();
}

void SkillAimView::MoveTo(const Finger& finger) {
  const Vec2 place = finger.World(), way = place - caster;
  PutOver(circle->object, place);
  PutOver(band->object, {View::camera.x, place.y});
  PutOver(arrow->object, caster);
  arrow->object.angle = std::atan2(way.y, way.x) / kRadians - 90;
}

bool SkillAimView::End(const Finger& finger) {
  const bool isOnField = View::Holds(finger.World()) && !IsOver(*cancelSkill, finger.pixel);
  object.Hide();
  return isOnField;
}
