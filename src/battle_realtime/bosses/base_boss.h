// What all bosses share: one hears them come, those that walk shake the ground, they show their anger with their worst
// blows, and end with a row of explosions and a shower of coins. What else a boss can do is a class of its own in this
// folder; it reads like the table of its states and is made of the helpers beside this file.
#pragma once
#include "battle_realtime/units/base_enemy.h"

class BaseBoss : public BaseEnemy {
public:
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void RunDown(float pace);  // for this frame, at so many times its walking speed

  FIELDS_OF(BaseEnemy, takesTurns, guns, attackDamage, attackShake, chargeCanBeSlowed, fxShot, fxSlam, sfxAppear,
            secondsToAppear, sfxFootstep, sfxBlast, sfxSlam)

protected:
  bool takesTurns = false;                               // its attack clips come one after the other; else any of them
  std::vector<PartName> guns;                            // parts of its puppet that shoot at once; none: its firePoint
  float attackDamage = 1;                                // of a common attack, in hits
  CameraShakeType attackShake = CameraShakeType::Light;  // of a common attack without a bullet
  bool chargeCanBeSlowed = false;                        // by who slows down time for all enemies
  std::string fxShot;                                    // at the gun that has fired
  std::string fxSlam = "effects/slam", sfxSlam = "sfx_boss_slam";
  std::string sfxAppear = "sfx_boss_roar";
  float secondsToAppear = 1;                       // until that is heard
  std::string sfxFootstep = "sfx_boss_step";       // at the marks "step" of its clips
  std::string sfxBlast = "sfx_explosive_default";  // ... and at those of "blast", when it dies

  void Fire(const std::string& shot, PartName gun, float damageMultiply);
  void Slam(float damageMultiply = 3,
            CameraShakeType shake = CameraShakeType::Heavy);  // the wall itself; also at the marks "slam"
  Vec2 AtWall() const;                                        // where it stands when it touches the wall
  void Vanish(bool isGone);                                   // nobody sees, aims at or hits it
  void ShowAnger();                                           // also at the marks "anger"
  void BeginTurnsAnew() { turn = 0; }
  float ChargeSpeed() const { return chargeCanBeSlowed ? MoveSpeed() : stats.moveSpeed; }

  std::string NextAttackClip() override;
  void ReleaseNormalAttack() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void DropGold() override;
  Vec2 HeadPlace() const override;
  Vec2 TextPlace() const override;

private:
  std::size_t turn = 0;
  bool isBarBelow = false;

  float Height() const;  // world units
  float HighestBar() const;
  void HangBar();
  void Blast();
};
