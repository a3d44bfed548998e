// The player's units that shoot: heroes and the turret. They know the enemies in their reach, and their attack clip's
// mark sends a bullet from the tip of their weapon. A kit of one of them is made of the moves below.
#pragma once
#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/skills/kit_skill.h"

class BasePlayer : public BaseUnit {
public:
  float totalDamageDealt = 0;  // by its own hits in this battle
  Quality quality = Quality::COMMON;

  // ---- the active skill, cast by its button
  const BaseActiveSkillData* ActiveSkill() const;  // at the level that it has here; none when the unit has no skills
  virtual bool IsAvailableSkill() const { return true; }
  virtual void UseActiveSkill(Vec2 /*point*/) {}  // where the player has aimed

  // Of the unit's skills the one that fits, at its level here; none while it is locked.
  const BaseSkillData* FindSkill(bool (*fits)(const BaseSkillData&)) const;

  void OnCreate() override;
  void Renew() override;
  void OnUnitEnterSensor(BaseUnit& unit) override;
  void OnUnitExitSensor(BaseUnit& unit) override { RemoveNearbyEnemy(unit); }

  FIELDS_OF(BaseUnit, weapon, bullet, scaleBullet, scaleImpact, sfxShot, fxShot)

protected:
  PartName weapon = "weapon";  // the part of its puppet that bullets leave
  std::string bullet;          // a model
  float scaleBullet = 1, scaleImpact = 1;
  std::string sfxShot;
  std::string fxShot;                        // an effect at the weapon's tip
  std::vector<Ref<BaseUnit>> nearbyEnemies;  // in its reach, as they came

  // ---- what kits hear of. A hit that did no damage is not told.
  virtual void OnOwnHit(const ProcessedAttackData& /*hit*/) {}
  virtual void OnOwnKill(const ProcessedAttackData& /*hit*/) {}
  virtual void OnSkillUsed(int /*battleId*/) {}  // by anybody in this battle

  // ---- what kits do (kit_moves.cpp)
  AttackData SkillAttack(const AnyKitSkill& skill, float attacks);     // as strong as so many of its normal attacks
  BaseBullet& Shoot(const std::string& model, BaseBullet::Shot shot);  // from the tip of its weapon
  void ShowShot();
  void ShootFan(int bullets, float damageMultiply);  // a normal attack, spread over several bullets
  void ThrowTo(Vec2 point, const std::string& model, float seconds, Action landed);
  void Splash(const BaseUnit& victim, float radius, float damage);  // hits all others around it, whatever their defence

  void RemoveNearbyEnemy(const BaseUnit& unit);
  Ref<BaseUnit> FindNearestTarget() const;                        // none when nobody is near
  bool IsTargetInReach() const;                                   // and alive
  float CalculateTimeScaleAttack(const std::string& clip) const;  // plays it once in the time of one attack

  virtual const std::vector<SkillLevels>& Skills() const;  // of its table; none here

  void LoadStaticModifiers() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  virtual void ReleaseNormalAttack();
};
