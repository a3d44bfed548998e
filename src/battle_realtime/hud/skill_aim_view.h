// Shows on the field what a skill will hit while the player drags it there; it is pale where nobody stands. The wall is
// where he drops it to think again. Two fingers can aim two skills.
//   aim = SkillAimView::Create(skill, unit.object);      once for each skill
//   aim->Begin(finger);
//   aim->MoveTo(finger);
//   if (aim->End(finger)) Release(finger.World());
#pragma once
#include "data/skills/skill_data.h"
#include "engine/engine.h"

class SkillAimView : public Component {
public:
  static Ref<SkillAimView> Create(const BaseActiveSkillData& skill, Object& caster);

  void Begin(const Finger& finger);
  void MoveTo(const Finger& finger);
  bool End(const Finger& finger);  // whether the skill goes off there
  void Cancel();

  FIELDS(circle, band, arrow)
  void OnFrame() override;

private:
  Ref<Image> circle, band, arrow;  // one of them, by the skill's aim
  const BaseActiveSkillData* skill = nullptr;
  Ref<Object> caster;
  Vec2 place;
};
