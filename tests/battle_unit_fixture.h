// Units of real-time battles with stats as a test wants them: 100 attack, 1000 HP, nothing else.
//   TestUnit& hero = AddUnit("hero");
//   hero.base.critDamage = .5f;      ...      hero.ReloadStats();
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "engine/base/format.h"
#include "engine_fixture.h"

class TestUnit : public BaseUnit {
public:
  Stats base;
  std::string log;  // what has happened to it

  TestUnit() {
    base.attack = 100;
    base.maxHp = 1000;
    base.attackPerSecond = base.moveSpeed = 1;
  }
  void KnockBack(float range, float) override { log += Format("push {0} ", range); }
  void Stun() override { log += "stun "; }
  void Die() override {
    log += "die ";
    BaseUnit::Die();
  }
  void TakeDamageOverTime(const ProcessedAttackData& tick) override {
    log += Format("{0} {1} {2} ", NameOf(tick.type), tick.damage, tick.attacker->object.name);
    BaseUnit::TakeDamageOverTime(tick);
  }
  void OnUnitEnterSensor(BaseUnit& unit) override { log += "sees " + unit.object.name + " "; }
  void OnUnitExitSensor(BaseUnit& unit) override { log += "loses " + unit.object.name + " "; }
  void ActiveStatusEffect(EffectBarType icon, bool isActive) override {
    log += NameOf(icon) + (isActive ? " on " : " off ");
  }

protected:
  Stats CalculateCurrentStats() const override { return StatsUtils::ApplyModifiers(base, modifiers); }
  void BeginAttack() override { log += "attack "; }
  void BeginMove() override { log += "move "; }
};

class BattleUnitTest : public EngineTest {
protected:
  static TestUnit& AddUnit(const std::string& name) {
    TestUnit& unit = Object::Create(name).Add<TestUnit>();
    unit.Init(1);
    unit.Active({});
    return unit;
  }
};
