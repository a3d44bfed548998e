// The world boss. Nobody can fell it: each hit only counts, and makes it angrier. It burns the wall with its eyes,
// throws its hammer, and now and then empties its racks of rockets.
#pragma once
#include "battle_realtime/bosses/flying_boss.h"
#include "engine/effects/line.h"

class WorldBossRobot : public FlyingBoss {
public:
  std::int64_t totalTakenDamage = 0;
  float scaleAttack = 0;  // a hero's spell on its attack, from the next ReloadStats on; 0: none
  int rage = 0;           // its stacks, as they were last counted

  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void OnDisable() override;
  // What strikes the whole field spares it, too, until it has reached the wall.
  bool IsInBattleField() const override { return currentState != UnitState::MOVE && FlyingBoss::IsInBattleField(); }
  void OnUnitEnterSensor(BaseUnit& unit) override;  // its fight begins: BeginTimer
  void TakeDamage(const ProcessedAttackData& hit, bool isShowDamage) override;

  FIELDS_OF(FlyingBoss, beam, eyes, rocket, rocketRack, sfxBeam)

protected:
  void LoadStaticModifiers() override;
  bool IsSpecialDue() const override;
  void BeginSpecial() override;
  void OnAttackDone(const std::string& clip) override;
  void OnAnimationEventExecute(const ClipMark& mark) override;

private:
  Ref<Line> beam;
  PartName eyes, rocketRack;  // parts of its puppet
  std::string rocket;         // a model
  std::string sfxBeam = "sfx_beam";
  double lastRockets = 0, lastRage = 0;

  int RageStacks() const;
  Vec2 BeamEnd() const;
};
