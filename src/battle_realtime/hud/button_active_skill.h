// The button of a unit's active skill, on the wall below it: the player drags it to where it shall go. A skill that
// needs no aim is cast by a tap, or wherever on the field it is dropped; others tell a tap that they want to be
// dragged. The button keeps its cost and the time that it rests.
//   button.Init(*hero, "fire");
#pragma once
#include "data/skills/skill_data.h"
#include "engine/engine.h"

class BasePlayer;
class SkillAimView;

class ButtonActiveSkill : public Button {
public:
  void Init(BasePlayer& caster, const std::string& color);                    // one of the palette
  void SetIcon(const std::string& sprite) { icon->sprite = sprite; }          // instead of the skill's own
  bool IsReady() const;                                                       // it has rested, and the battle goes on
  bool IsLeft() const { return skill && !IsCooldown() && HasMp(mpConsume); }  // he could cast it, or could have

  FIELDS_OF(Button, icon, wait, seconds, cost)
  void OnFrame() override;
  void OnTap(const Finger& finger) override;
  bool TakesDrag(Vec2) const override { return IsReady(); }
  void OnDragStart(const Finger& finger) override;
  void OnDrag(const Finger& finger) override;
  void OnDrop(const Finger& finger) override;
  void OnDragLost() override;

private:
  Ref<Image> icon, wait;  // `wait` covers the share of the rest that is left
  Ref<Text> seconds, cost;

  Ref<BasePlayer> unit;
  const BaseActiveSkillData* skill = nullptr;
  Ref<SkillAimView> aim;
  float mpConsume = 0;  // fixed for the battle
  float cooldownLength = 1;
  double cooldownEnds = 0;
  int shownTenths = -1, shownSteps = -1;  // of a second and of the cover: what is left

  bool IsAimed() const { return skill && skill->aim != SkillAim::NONE; }
  bool IsCooldown() const { return !Time::Reached(Time::now, cooldownEnds); }
  float GetCooldown() const;
  void StartCooldown(float length);
  void ShowCooldown();
  float GetMpConsume() const;  // as the unit is now
  bool HasMp(float cost) const;
  void Release(Vec2 place);
  void Refuse();  // it shakes its head
  void RefuseAtRest();
  void RefuseWithoutMp();
  void ShowHowToAim();
};
