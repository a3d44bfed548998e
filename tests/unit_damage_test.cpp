#include "battle_realtime/combat/battle_layer.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_unit_fixture.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/modes/dynamic_value.h"
#include "engine/contacts/body.h"

namespace {
class UnitDamage : public BattleUnitTest {
protected:
  TestUnit& hero = AddUnit("hero");
  TestUnit& victim = AddUnit("victim");
  std::string news;

  UnitDamage() {
    Listen(EventID::EnemyTakeDamage, hero, [this](const ProcessedAttackData& hit) {
      news += Format("{0} {1}{2} ", NameOf(hit.type), hit.damage, hit.isCrit ? "!" : "");
    });
    Listen(EventID::EnemyDieByAttacker, hero,
           [this](const ProcessedAttackData& hit) { news += hit.victim->object.name + " killed "; });
  }
  ~UnitDamage() override { DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN; }

  // What the hit costs the victim.
  float Hit(AttackData attack) {
    hero.ReloadStats();
    victim.ReloadStats();
    const float before = victim.hp = victim.stats.maxHp;
    victim.TakeAttack(attack);
    return before - victim.hp;
  }
  AttackData Attack(float multiply = 1) {
    return {.attacker = hero, .type = DamageType::NORMAL_ATTACK, .damageMultiply = multiply};
  }
};

TEST_F(UnitDamage, DefenceTakesUpToFourFifths) {
  const struct {
    float defense;
    int level;
    float damage;
  } cases[] = {{0, 1, 100}, {500, 20, 50}, {10'000, 1, 20}};
  for (const auto& one : cases) {
    victim.base.defense = one.defense;
    victim.level = one.level;
    EXPECT_NEAR(Hit(Attack()), one.damage, .01) << one.defense << " at level " << one.level;
  }
  victim.base.defense = 500;
  victim.level = 20;
  hero.AddConstantBuff({StatsModifierType::DEF_BREAK, .2f});
  EXPECT_FLOAT_EQ(Hit(Attack()), 60);

  AttackData pure = Attack();
  pure.isPureDamage = true;
  EXPECT_FLOAT_EQ(Hit(pure), 100);
  hero.base.pureDamage = 1;
  EXPECT_FLOAT_EQ(Hit(Attack()), 100);
}

TEST_F(UnitDamage, CritsAreTwiceTheDamageAndMore) {
  hero.base.critDamage = .5f;
  AttackData attack = Attack();
  attack.critType = AttackCritType::AlwaysCrit;
  EXPECT_FLOAT_EQ(Hit(attack), 250);
  hero.base.critRate = 1;
  EXPECT_FLOAT_EQ(Hit(hero.GetNormalAttackData(1)), 250);
  EXPECT_FLOAT_EQ(Hit(Attack()), 100) << "this kind never crits";
}

TEST_F(UnitDamage, AnAttackProfitsFromWhatItLeavesBehind) {
  hero.base.extraDamageToFrozenEnemy = .2f;
  hero.base.extraDamageToBurningEnemy = .1f;
  AttackData attack = Attack();
  attack.initialDamage = 5;
  attack.listCrowdControlData = {
      {.attacker = hero, .type = CrowdControlType::FREEZE, .duration = 1, .initialDamage = 15}};
  attack.listDamageOverTimeData = {{.attacker = hero, .duration = 1, .damage = 1, .initialDamage = 30}};
  EXPECT_FLOAT_EQ(Hit(attack), 150 * 1.3f);
  EXPECT_FLOAT_EQ(Hit(Attack()), 100 * 1.3f) << "what an effect adds counts only for the hit that brought it";
}

TEST_F(UnitDamage, TheVictimReducesAndAmplifiesIt) {
  victim.base.reduceDamageTaken = .25f;
  victim.base.amplifyDamageTaken = -.1f;
  EXPECT_FLOAT_EQ(Hit(Attack()), 100 * .75f * 1.1f);
  victim.base.defense = 500;
  victim.base.reduceDamageTaken = .1f;
  victim.level = 20;
  victim.ReloadStats();
  victim.hp = 1000;
  victim.TakeDirectDamage(hero, {.damage = 100});
  EXPECT_FLOAT_EQ(1000 - victim.hp, 45);
  victim.TakeDamageOverTime({{DamageType::BURN, 100}, hero, victim});
  EXPECT_FLOAT_EQ(1000 - victim.hp, 90);
}

// A battle that is played again from the same seed must ask in the same order.
TEST_F(UnitDamage, ChanceIsAskedInAFixedOrder) {
  hero.base.critRate = hero.base.pureDamage = .5f;
  victim.base.defense = 500;
  victim.level = 20;
  AttackData attack = hero.GetNormalAttackData(1);
  attack.listStatsAdjustmentData = {
      {.attacker = hero, .modifier = {StatsModifierType::MOVE_SPEED, .2f}, .duration = 9, .chance = .5f}};
  attack.listCrowdControlData = {{.attacker = hero, .duration = 9, .chance = .5f}};
  for (std::uint64_t seed = 1; seed < 20; ++seed) {
    victim.Active({});
    Random expected(seed);
    const bool isSlow = expected.Roll(.5f), isStun = expected.Roll(.5f), isCrit = expected.Roll(.5f),
               isPure = expected.Roll(.5f);
    chance.Seed(seed);
    EXPECT_FLOAT_EQ(Hit(attack), (isCrit ? 200 : 100) * (isPure ? 1 : .5f));
    EXPECT_EQ(victim.debuffController->IsSlowMovement(), isSlow);
    EXPECT_EQ(victim.ccController->IsStun(), isStun);
    EXPECT_EQ(chance.State(), expected.State());
  }
}

TEST_F(UnitDamage, KillsAreToldBeforeTheirDamage) {
  Hit(Attack(2));
  Hit(Attack(0));
  Hit(Attack(20));
  EXPECT_EQ(std::exchange(news, ""), "NORMAL_ATTACK 200 victim killed NORMAL_ATTACK 2000 ");
  victim.TakeAttack(Attack());
  EXPECT_EQ(news, "") << "the dead take no hits";

  DynamicValue::Instance().curGameMode = GameMode::IDLE;
  victim.Active({});
  Hit(Attack(20));
  EXPECT_EQ(news, "victim killed ");
}

TEST_F(UnitDamage, NothingHitsWhatIsImmortalOrNotYetOnTheScreen) {
  victim.object.position.y = 7;
  EXPECT_EQ(Hit(Attack()), 0);
  victim.object.position.y = 6;
  victim.isImmortal = true;
  EXPECT_EQ(Hit(Attack()), 0);
  victim.hp = 0;
  EXPECT_FALSE(victim.IsDead());
  victim.isImmortal = false;
  EXPECT_TRUE(victim.IsDead());
}

TEST_F(UnitDamage, AStunEndsInANewStartOfWhatTheUnitDid) {
  const std::vector<CrowdControlData> stun{{.attacker = hero, .duration = .2f}};
  victim.SwitchState(UnitState::MOVE);
  victim.SwitchState(UnitState::MOVE);
  victim.ccController->TakeCC(stun);
  Play(.5);
  EXPECT_EQ(std::exchange(victim.log, ""), "move stun move ");
  victim.SetTarget(hero);
  victim.ccController->TakeCC(stun);
  Play(.5);
  EXPECT_EQ(std::exchange(victim.log, ""), "attack stun attack ");

  TestUnit& other = AddUnit("other");
  victim.SetTarget(other);
  EXPECT_EQ(victim.target, Ref<BaseUnit>(hero)) << "it lives";
  hero.Deactive();
  victim.SetTarget(other);
  EXPECT_EQ(victim.target, Ref<BaseUnit>(other));
}

TEST_F(UnitDamage, UnitsNoticeWhoComesIntoTheirReach) {
  WriteContent("models/turret", R"({ "children": [
    { "name": "sensor", "layer": "REACH_ALLY", "Body": {}, "Sensor": {} } ] })");
  TestUnit& turret = Object::Instantiate("models/turret").Add<TestUnit>();
  turret.base.attackRange = 2;
  turret.Init(1);
  turret.Active({});
  victim.object.layer = BattleLayer::BODY_ENEMY;
  victim.object.Add<Body>().radius = .5f;
  for (const float y : {3.f, 2.4f, 2.6f}) {
    victim.object.position.y = y;
    Frames(2);
  }
  EXPECT_EQ(turret.log, "sees victim loses victim ");
}

class UnitLooks : public UnitDamage {
protected:
  Object& body = Object::Create("body", &Object::Create("enemy"));
  Puppet& puppet = body.Add<Puppet>();
  Clips& clips = body.Add<Clips>();
  TestUnit& enemy = body.Parent()->Add<TestUnit>();

  UnitLooks() {
    puppet.puppet = "enemy/1";
    enemy.Init(1);
    enemy.Active({});
  }
  void Freeze(float duration) {
    enemy.ccController->TakeCC({{.attacker = hero, .type = CrowdControlType::FREEZE, .duration = duration}});
  }
};

TEST_F(UnitLooks, FrozenAndPausedUnitsStandStill) {
  enemy.SwitchState(UnitState::IDLE);
  EXPECT_EQ(clips.Current(), "idle");
  clips.Play("attack");
  Freeze(1);
  enemy.PauseAction(true);
  enemy.PauseAction(false);
  Play(.9);
  EXPECT_FALSE(clips.IsOver()) << "still frozen";
  enemy.PauseAction(true);
  Play(3);
  EXPECT_FALSE(clips.IsOver()) << "still paused";
  enemy.PauseAction(false);
  Play(3);
  EXPECT_TRUE(clips.IsOver());
}

TEST_F(UnitLooks, HitsFlashRedAndFrozenUnitsStayBlue) {
  enemy.TakeAttack(Attack());
  Play(.05);
  EXPECT_EQ(puppet.flash.color, Color(1, 0, 0));
  EXPECT_GT(puppet.flash.strength, 0);
  Freeze(.5f);
  Play(.2);
  EXPECT_EQ(puppet.flash.color, Color::Named("tarn"));
  Play(.5);
  EXPECT_EQ(puppet.flash.strength, 0);
}
}  // namespace
