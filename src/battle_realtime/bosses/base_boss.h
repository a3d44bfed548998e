// What all bosses share: one hears them come, those that walk shake the ground, they show their anger before their
// worst blows, and end with a row of explosions and a shower of coins. What else a boss can do is a class of its own in
// this folder; it reads like the table of its states and is made of the helpers beside this file.
#pragma once
#include "battle_realtime/units/base_enemy.h"

class BaseBoss : public BaseEnemy {
public:
  void Init(int unitId) override;
  void Active(Vec2 spawnPosition) override;

  FIELDS_OF(BaseEnemy, sfxAppear, sfxFootstep, sfxBlast, sfxSlam)

protected:
  std::string sfxAppear = "sfx_boss_roar";
  std::string sfxFootstep = "sfx_boss_step";       // at the marks "step" of its clips
  std::string sfxBlast = "sfx_explosive_default";  // ... and at those of "blast", when it dies
  std::string sfxSlam = "sfx_boss_slam";

  void Slam(float damageMultiply);  // against the wall, with all its weight
  void Vanish(bool isGone);         // nobody sees, aims at or hits it

  void ReleaseNormalAttack() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void DropGold() override;

private:
  void ShowAnger();
  void Blast();
};
