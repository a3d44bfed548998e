// The castle's turret. It shoots where the player points; with auto fire, else at the nearest enemy.
//   turret.ManualAim(point, TurretAim::TAP);
#pragma once
#include "battle_realtime/combat/base_player.h"
#include "data/units/battle_data.h"

enum class TurretAim { TAP, DRAG };  // a tap holds for a moment, a finger until StopManualAim

class BaseTurret : public BasePlayer {
public:
  void ManualAim(Vec2 point, TurretAim aim);
  void StopManualAim();
  bool IsManualAim() const { return isManualAim; }  // else it does as it likes, whoever has aimed before

  void OnCreate() override;
  void Init(int unitId) override;  // as the player's team has it
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;

protected:
  const std::vector<SkillLevels>& Skills() const override;
  void LoadStaticModifiers() override;
  Stats CalculateCurrentStats() const override;
  void ResizeSensor() override;

  // ---- what the kinds do in their own way
  virtual void Fire();          // in each frame in which it has somebody or something to shoot at
  virtual void CeaseFire() {}   // in each other one
  void BeginAttack() override;  // once each attack period; the shot leaves at its clip's mark
  virtual bool IsUsingSkill() const { return false; }  // it neither turns nor shoots by itself
  void AimAt(Vec2 point);                              // its gun points there at once
  void Rest();

private:
  BattleTurretData battleData;
  Vec2 aimPoint;
  bool isAuto = true;  // the player's setting
  bool isFiring = false, isManualAim = false;
  double manualAimEnds = 0, lastTimeManualAim = 0, lastTimeAttack = 0;

  void UpdateAttack();
  void AutoAttack();
  void FindNextTarget();
  void TrackingIdle();
};
