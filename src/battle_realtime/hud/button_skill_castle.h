// One of the castle's own skills, beside the lane. It works by itself: a tap tells what it does.
#pragma once
#include "data/skills/skill_data.h"
#include "engine/engine.h"

class ButtonSkillCastleIngame : public Component {
public:
  void Load(const BaseSkillData& shown);
  void Active(bool isOn) { object.Get<Group>().isGrey = !isOn; }  // off: used up in this battle

  FIELDS(icon)
  void OnCreate() override;

private:
  Ref<Image> icon;
  const BaseSkillData* skill = nullptr;
};
