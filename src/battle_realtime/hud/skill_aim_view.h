// Shows on the field what a skill will hit while the player drags it there; it is pale where nobody stands. The wall is
// where he drops it to think again.
//   aim->Begin(skill, unit.object.World());
//   aim->MoveTo(finger);
//   if (aim->End(finger)) Release(finger.World());
#pragma once
#include "data/skills/skill_data.h"
#include "engine/engine.h"

class SkillAimView : public Component {
public:
  void Begin(const BaseActiveSkillData& aimed, Vec2 from);
  void MoveTo(const Finger& finger);
  bool End(const Finger& finger);  // whether the skill goes off there
  void Cancel() { object.Hide(); }

  FIELDS(circle, band, arrow, cancelSkill)
  void OnFrame() override;

private:
  Ref<Image> circle, band, arrow;  // one of them, by the skill's aim
  Ref<Object> cancelSkill;
  const BaseActiveSkillData* skill = nullptr;
  Vec2 caster, place;
};
