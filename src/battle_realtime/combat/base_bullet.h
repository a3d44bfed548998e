// What flies from a unit to the other side: straight on, so whoever moves away is missed. Bullets are stored when they
// have hit or left the screen.
//   BaseBullet::Fire("models/battle/bullets/bolt",
//                    {.from = muzzle, .attack = GetNormalAttackData(1), .target = target});
// Kinds that fly or hit in their own way derive from it and stand in their model in its place:
//   Rocket& rocket = BaseBullet::Fire("models/battle/bullets/rocket", shot).object.Get<Rocket>();
#pragma once
#include "battle/projectile.h"
#include "battle_realtime/combat/base_unit.h"
#include "core/camera_controller.h"

class BaseBullet : public Projectile {
public:
  using AfterHit = std::function<void(BaseBullet& bullet, BaseUnit& victim)>;

  struct Shot {
    Vec2 from;
    float angle = 0;  // without a target; 0 is up, degrees counter-clockwise
    AttackData attack;
    Ref<BaseUnit> target;  // its middle is aimed at
    float turn = 0;        // degrees away from there, as in a fan of several
    float speedMultiply = 1;
    bool isPiercing = false;  // hits all on its way
    AfterHit afterHit;        // what else it does with each whom it hits
    Ref<BaseUnit> startUnit;  // in whom it has split off another: it never hits that one
  };
  static BaseBullet& Fire(const std::string& model, const Shot& shot);

  AttackData attack;
  float scaleImpact = 1;
  FIELDS(moveSpeed, yOffset, outScreenOffset, impact, sfxImpact, shakeType)

  void OnFrame() override;
  void OnEnter(Body& other) override;

protected:
  Ref<BaseUnit> target;  // none when it was fired into the blue
  float speed = 0;       // world units a second
  bool isPiercing = false;

  virtual void Launch(const Shot& shot);  // at each firing
  virtual void Move();                    // straight on
  virtual void Hit(BaseUnit& victim) { victim.TakeAttack(attack); }
  virtual void ShowImpact(Vec2 place);

private:
  float moveSpeed = 20;       // world units a second
  float yOffset = .3f;        // from the muzzle
  float outScreenOffset = 1;  // how far off the screen it is given up
  std::string impact = "effects/hit";
  std::string sfxImpact;
  CameraShakeType shakeType = CameraShakeType::None;  // when it hits
  AfterHit afterHit;
  Ref<BaseUnit> startUnit;
};
