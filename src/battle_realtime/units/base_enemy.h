// An enemy of the lane: it walks down to the castle, stands before it and hits it until it dies. It is stored when its
// death has been played.
//   BaseEnemy& enemy = BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, map, {.place = {0, 7}, .level = 3});
//   enemy.bounty = 12;
// Its death gives bounty and exp to the battle and posts EnemyDie with a Ref<BaseUnit>.
#pragma once
#include "battle_realtime/units/status_bar.h"
#include "core/camera_controller.h"
#include "core/ids/enemies.h"

ENUM(SfxAttackType, None, Melee, Sharp, Gun)

class BaseEnemy : public BaseUnit {
public:
  struct Arrival {
    Vec2 place;
    int level = 1;
    std::optional<EnemyType> type;  // none: as its id says
    Vec2 heading{0, -1};            // where it walks
  };
  static std::string ModelOf(EnemyID kind);
  static BaseEnemy& Spawn(EnemyID kind, Object& parent, const Arrival& arrival);  // joins the battle

  EnemyType type = EnemyType::NORMAL;
  float bounty = 0, exp = 0;  // 0 after each return; set by who spawns it

  void Init(int unitId) override;
  void Active(Vec2 spawnPosition) override;
  void Renew() override;
  void Die() override;
  void Deactive() override;
  void SwitchState(UnitState newState) override;
  void OnFrame() override;
  void OnPhysicsStep() override;

  void KnockBack(float range, float seconds) override;  // where it came from
  void Stun() override;
  void Paralyze() override;
  void OnUnitEnterSensor(BaseUnit& unit) override;
  void OnUnitExitSensor(BaseUnit& unit) override;
  void ActiveStatusEffect(EffectBarType icon, bool isActive) override;

  FIELDS_OF(BaseUnit, animMove, listAnimAttack, listAnimDie, sfxAttackType, attackSounds, sfxDie, fxDie, bullet,
            firePoint, timeRelax, isFlying, crash, body, statusBar)

protected:
  Ref<Body> body;  // what bullets hit
  Ref<StatusBar> statusBar;
  double lastTimeAttack = 0;  // when the last attack clip ended
  std::string animMove = "walk";
  std::vector<std::string> listAnimAttack{"attack"}, listAnimDie{"die"};  // one of them each time
  SfxAttackType sfxAttackType = SfxAttackType::Melee;
  std::vector<std::string> attackSounds;  // for SfxAttackType::None
  std::string sfxDie;                     // empty: one that all enemies share
  std::string fxDie = "effects/puff";
  bool isFlying = false;                          // drawn over all who walk
  std::string bullet;                             // a model, of those who hit from afar
  PartName firePoint;                             // the part of its puppet that bullets leave; none: its middle
  float timeRelax = 0;                            // seconds between two attacks on top of what its stats say
  CameraShakeType crash = CameraShakeType::None;  // of who runs into the castle: one hit, of which it dies

  void LoadStaticModifiers() override;
  Stats CalculateCurrentStats() const override;
  float AdjustDamageByEnemyType(float damage, const Stats& attacker) const override;

  // ---- what attacks are made of. Damage is in hits of its attack
  void HitCastle(float damageMultiply, CameraShakeType shake = CameraShakeType::None);  // wherever it stands
  void Shoot(const std::string& shot, PartName from, float damageMultiply = 1);         // where it is heading
  virtual float MoveSpeed() const;  // world units a second; a battle may slow all enemies

  virtual void UpdateMove();
  virtual void UpdateAttack();
  virtual float SecondsBetweenAttacks() const { return stats.AttackRate() + timeRelax; }
  virtual std::string NextAttackClip();  // any of listAnimAttack
  bool IsAttack(const std::string& clip) const;
  virtual void ReleaseNormalAttack();                  // at the attack clip's mark
  virtual void OnAttackDone(const std::string& clip);  // any clip has ended, and it lives
  void BeginMove() override;
  void BeginAttack() override;
  void BeginDie() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAnimationComplete(const std::string& clip) override;
  void ResizeSensor() override;
  void ActiveColliders(bool isActive) override;

  virtual void DropGold();  // its bounty, to be seen on the ground
  Vec2 SeenMiddle() const override { return GetCenterBodyPoint() + DrawnBack(); }
  virtual Vec2 HeadPlace() const;  // stars circle there
  virtual Vec2 TextPlace() const;  // where words about a hit begin to rise
  void ShowTextDamage(const ProcessedAttackData& hit) override;
  void ShowEffectTakeCrit() override;
  void UpdateHpUI() override;
  void PlaySfxAttack();
  void PlaySfxDie() override;

private:
  const Vec2 modelScale = object.scale;
  Vec2 heading{0, -1};
  float roomAside = 0;  // how far to the right it still steps
  int row = 0;          // before the wall, from the front
  float drawnBack = 0;  // how far up the lane its picture stands from itself, in its own units

  void FitToLook();
  void AdjustSortingOrder();
  void SetSizeByType();
  Routine StampIn();
  void CrashIntoCastle();
  float FindRoom() const;
  int FindRow(float place) const;
  void StepAside();
  void DrawInRow();
  void DrawBack(float back);
  Vec2 DrawnBack() const { return {0, drawnBack * object.scale.y}; }  // in the world
  void ShowCrowdControl(CrowdControlType kind, const char* effect);
};
