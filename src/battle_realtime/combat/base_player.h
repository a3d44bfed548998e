// The player's units that shoot: heroes and the turret. They know the enemies in their reach, and their attack clip's
// mark sends a bullet from the tip of their weapon. A kit of one of them is made of the moves below.
#pragma once
#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/skills/kit_skill.h"

// Bullets that leave a weapon together.
struct Volley {
  std::string model;           // none: its normal bullet
  int bullets = 1;             // side by side ...
  float step = 5;              // ... with so many degrees between two
  std::optional<Vec2> toward;  // as seen from its feet; none: its target
  std::optional<Vec2> from;    // none: the tip of its weapon
  float speedMultiply = 1;
  bool isPiercing = false;  // all of them ...
  float ratePierce = 0;     // ... or each by this chance
  bool isQuiet = false;     // without flash and sound
  bool isCentred = true;    // else one of an even number flies at the aim, and one more to its right than to its left
  BaseBullet::AfterHit afterHit;
  std::function<void(BaseBullet&, int index)> prepare;  // makes one differ from the others; 0 is the rightmost
};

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
  virtual void OnAnyKill(const ProcessedAttackData& /*hit*/) {}
  virtual void OnUnitUseActiveSkill(int /*battleId*/) {}  // by anybody in this battle
  virtual void OnInitModeDone() {}                        // all allies are there

  // ---- what kits do (kit_moves.cpp)
  void Shoot(const AttackData& attack, const Volley& volley = {});  // from the tip of its weapon
  void ShootThree(const AttackData& middle, const AttackData& sides, Volley volley = {});
  // All across the screen but for so much at its edges, piercing, up the lane.
  void ShootRow(float y, int bullets, float fromEdge, const std::string& model, const AttackData& attack);
  // Shards with that share of a bullet's damage pierce on from whom it has hit: evenly all round, or one each to its
  // left, ahead and to its right.
  void SplitAllRound(const BaseBullet& whole, BaseUnit& victim, int shards, float share);
  void SplitInThree(const BaseBullet& whole, BaseUnit& victim, float share);
  static float ShareOfBullet(int bullets);                             // each of several is weaker than one alone
  BaseBullet& Shoot(const std::string& model, BaseBullet::Shot shot);  // one bullet, without flash and sound
  void ShowShot();                                                     // ... which are these
  // As strong as so many of its normal attacks, and that much more.
  AttackData SkillAttack(const AnyKitSkill& skill, float attacks, float initialDamage = 0);
  void ThrowTo(Vec2 point, const std::string& model, float seconds, Action landed);
  void DropOn(Vec2 point, const std::string& model, float seconds, Action landed);  // out of the sky
  Object& Fly(Vec2 from, Vec2 to, float height, const std::string& model, float seconds, Action landed);
  void Explode(Vec2 point, float radius, const AttackData& attack);
  static int CountHits(float duration, float interval);             // of what hits again and again; at least one
  void Splash(const BaseUnit& victim, float radius, float damage);  // hits all others around it, whatever their defence

  // For so many seconds its stats have those modifiers, and an effect shows it. Nothing, not even the sound, while it
  // rages already.
  void Rage(const StatsModifiers& gains, float seconds, const std::string& sound = "");
  bool IsRaging() const { return rage.has_value(); }

  void RemoveNearbyEnemy(const BaseUnit& unit);
  Ref<BaseUnit> FindNearestTarget() const;                        // none when nobody is near
  bool IsTargetInReach() const;                                   // and alive
  float CalculateTimeScaleAttack(const std::string& clip) const;  // plays it once in the time of one attack

  virtual const std::vector<SkillLevels>& Skills() const;  // of its table; none here

  void LoadStaticModifiers() override;
  void LoadDynamicModifiers() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  virtual void ReleaseNormalAttack();

private:
  std::optional<StatsModifiers> rage;
  float angleAtTarget = 0;  // of its last shot: a volley that comes too late for anybody goes the same way

  void ShootShard(const BaseBullet& whole, BaseUnit& victim, float turn, float share);
};
