/*
 * Puts units into a GameController and checks whom it lists, whom it switches off, how it counts
 * gold and where it lets enemies in. A unit's tag decides its side, and AddUnit numbers the units
 * as they come.
 */
#include "battle_realtime/controller/game_controller.h"

#include "battle_unit_fixture.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "engine/draw/view.h"

namespace {
class GameControllerTest : public BattleUnitTest {
protected:
  GameController& battle = Object::Create("battle").Add<GameController>();

  // The tag is set first, so that it is there when AddUnit runs.
  TestUnit& Join(const std::string& name, const std::string& tag) {
    TestUnit& unit = AddUnit(name);
    unit.object.tag = tag;
    battle.AddUnit(unit);
    return unit;
  }
};

TEST_F(GameControllerTest, KnowsWhoFightsInTheOrderInWhichTheyCame) {
  TestUnit& castle = Join("castle", "Castle");
  TestUnit& hero = Join("hero", "Player");
  TestUnit& first = Join("first", "Enemy");
  TestUnit& second = Join("second", "Enemy");
  EXPECT_EQ(castle.battleId, 0);
  EXPECT_EQ(hero.battleId, 1);
  EXPECT_EQ(battle.GetEnemies(), (std::vector<Ref<BaseUnit>>{first, second}));

  battle.RemoveUnit(first);
  EXPECT_EQ(battle.GetEnemies(), (std::vector<Ref<BaseUnit>>{second}));
  battle.AddUnit(first);  // out of the pool: another enemy
  // Numbers are not given twice: 0 to 3 are used up, so the returning unit gets 4 and goes to the
  // end of the list.
  EXPECT_EQ(first.battleId, 4);
  EXPECT_EQ(battle.GetEnemies(), (std::vector<Ref<BaseUnit>>{second, first}));

  ExpectError("[ADD UNIT] Key already exist: second");
  battle.AddUnit(second);
  // The second adding is reported as an error and still uses up a number.
  EXPECT_EQ(second.battleId, 5);
  ExpectError("[REMOVE UNIT] Not found: castle");
  battle.RemoveUnit(castle);
  // The first removal succeeds, and this one causes the expected error.
  battle.RemoveUnit(castle);

  // A destroyed unit leaves the list without RemoveUnit.
  second.object.Destroy();
  EXPECT_EQ(battle.GetEnemies(), (std::vector<Ref<BaseUnit>>{first}));
}

TEST_F(GameControllerTest, HoldsOneSideOrAll) {
  TestUnit& hero = Join("hero", "Player");
  TestUnit& enemy = Join("enemy", "Enemy");
  battle.SetActiveAllies(false);
  EXPECT_FALSE(hero.Enabled());
  EXPECT_TRUE(enemy.Enabled());
  battle.SetActiveEnemies(false);
  EXPECT_FALSE(enemy.Enabled());
  battle.SetActiveAllUnits(true);
  EXPECT_TRUE(hero.Enabled() && enemy.Enabled());
}

TEST_F(GameControllerTest, CountsGoldWhenAnEnemyFallsAndShowsItWhenTheCoinArrives) {
  battle.CollectGold(10);
  battle.CollectGold(-3);
  // The negative amount is ignored, so the sum stays 10.
  EXPECT_EQ(battle.goldCollected, 10);
  EXPECT_EQ(battle.goldDisplay, 0);
  PostEvent(EventID::CollectGold, 10.f);
  EXPECT_EQ(battle.goldDisplay, 10);
}

TEST_F(GameControllerTest, LetsEnemiesInAboveTheScreenOnTheirLane) {
  // Places are random, so many are tried.
  for (int i = 0; i < 50; ++i) {
    const Vec2 place = battle.GetSpawnPosition(6);
    EXPECT_NEAR(place.x, 2.25f, .3f);
    EXPECT_GT(place.y, View::Top());
    EXPECT_LE(std::abs(battle.GetRandomSpawnPosition().x), 3.f);
  }
}
}  // namespace
