#include <regex>

#include "battle_realtime/bosses/flight_path.h"
#include "battle_realtime/bosses/world_boss.h"
#include "core/event_dispatcher.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "data/campaign/campaign_map.h"
#include "engine/draw/view.h"
#include "lane_fixture.h"

namespace {
class Bosses : public LaneTest {
protected:
  // Spawns one and writes down each hit that the castle takes, in times his attack; "c" is less than a third of it.
  BaseEnemy& Fight(EnemyID kind, Vec2 place) {
    BaseEnemy& boss = Spawn(kind, place);
    plainHit = 0;
    castle->TakeAttack(boss.GetNormalAttackData(1));
    hits.clear();
    return boss;
  }

  void OnHit() {
    const float damage = castle->stats.maxHp - castle->hp;
    if (plainHit == 0) plainHit = damage;
    hits += damage < plainHit / 3 ? "c " : Format("{0} ", std::nearbyint(damage / plainHit * 10) / 10);
    castle->Renew();
  }

  Bosses() {
    Listen(EventID::CastleTakeDamage, *castle, [this] { OnHit(); });
  }
  float plainHit = 0;
  std::string hits;
};

TEST_F(Bosses, TheSluggerStormsTheWallAfterSomeBallsAndLeapsBack) {
  const BaseEnemy& boss = Fight(EnemyID::BOSS_M1_BASEBALL, {0, 3});
  const float middle = 1;
  Play(10);
  EXPECT_GT(boss.object.World().y, middle) << "he throws from afar";
  while (!hits.ends_with("3 ") && Time::now < 200) Play(.1);
  EXPECT_TRUE(hits == "1 1 1 1 1 3 " || hits == "1 1 1 1 1 1 3 ") << hits;
  EXPECT_LT(boss.object.World().y, middle);
  Play(1);
  EXPECT_GT(boss.object.World().y, middle);
  Play(20);
  EXPECT_EQ(hits.substr(hits.find('3'), 6), "3 1 1 ") << "it all begins again";
}

TEST_F(Bosses, BeginAnewAfterTheirDeathInTheMiddleOfACharge) {
  BaseEnemy& boss = Fight(EnemyID::BOSS_M1_BASEBALL, {0, 3});
  while (boss.object.World().y > 0 && Time::now < 200) Play(.1);
  TestUnit& hero = AddUnit("hero");
  hero.base.attack = 1e9;
  hero.ReloadStats();
  boss.TakeAttack(hero.GetNormalAttackData(1));
  Play(3);
  EXPECT_FALSE(boss.object.Shown());

  hits.clear();
  EXPECT_EQ(&Spawn(EnemyID::BOSS_M1_BASEBALL, {0, 3}), &boss);
  Play(10);
  EXPECT_EQ(hits, "1 1 1 ");
}

TEST_F(Bosses, StandStillInTheMiddleOfAChargeWhenAllEnemiesAreHeld) {
  const BaseEnemy& boss = Fight(EnemyID::BOSS_M1_BASEBALL, {0, 3});
  while (boss.object.World().y > 0 && Time::now < 200) Play(.1);
  const float height = boss.object.World().y;
  controller->SetActiveEnemies(false);
  Play(1);
  EXPECT_EQ(boss.object.World().y, height);
}

TEST_F(Bosses, TheDoctorComesNearerAfterEachWaveOfFlasksUntilHeBeatsTheWall) {
  const BaseEnemy& boss = Fight(EnemyID::BOSS_M2_MAD_SCIENTIST, {0, 5});
  std::vector<float> heights;
  while (!hits.ends_with("3 3 ") && Time::now < 300) {
    Play(.1);
    const float height = boss.object.World().y;
    if (boss.currentState == UnitState::ATTACK && (heights.empty() || height < heights.back() - .5f))
      heights.push_back(height);
  }
  EXPECT_EQ(hits, "1 1.5 1.5 1 1.5 1.5 1 1.5 1.5 1 1.5 1.5 3 3 ");
  EXPECT_EQ(heights.size(), 3);
}

TEST_F(Bosses, FlyInTheirPartOfTheScreenToWhereTheyAttack) {
  const float low = View::Bottom() + 3, high = View::Top() - 4;
  Object& flyer = Object::Create("flyer");
  FlightPath path;
  path.bottom = 3;
  const auto fly = [&](void (FlightPath::*plan)(Vec2)) {
    (path.*plan)(flyer.World());
    while (!path.Fly(flyer, .3f)) {
      EXPECT_LE(std::abs(flyer.position.x), View::kHalfWidth - 1);
      EXPECT_EQ(std::clamp(flyer.position.y, low, high), flyer.position.y);
    }
    return flyer.position.y;
  };
  for (int flight = 0; flight < 30; ++flight) {
    fly(&FlightPath::Wander);
    EXPECT_NEAR(fly(&FlightPath::Descend), low, .1) << "near the castle";
    EXPECT_GT(fly(&FlightPath::Climb), 0) << "with room for a dive";
  }
}

TEST_F(Bosses, KeepToTheirBoxesAndPaces) {
  constexpr float kCounters = .72f;  // world units below the screen's edge
  const struct {
    EnemyID kind;
    float side, bottom, top;  // from the screen's edges
    float pace;               // of its flight, in times its speed
  } flyers[] = {{EnemyID::BOSS_M3_KASSADIN, 1, 6, 4, 3.6f},
                {EnemyID::BOSS_M3_SHARK, 1, 6, 4, 1.8f},
                {EnemyID::BOSS_M5_DRAGON, 1, 3, 4, 1.8f},
                {EnemyID::BOSS_M6_OLDMAN, 1, 6, 2, 1.8f},
                {EnemyID::WORLD_BOSS_ROBOT, 2, 5, 3.8f, 1.8f}};
  for (const auto& [kind, side, bottom, top, pace] : flyers) {
    SCOPED_TRACE(NameOf(kind));
    BaseEnemy& boss = Fight(kind, {0, 0});
    Frames(5);
    const Puppet& look = boss.object.Part("puppet").Get<Puppet>();
    const float head = look.object.position.y + (look.Middle().y + look.Size().y / 2) / kUnitsInWorldUnit;
    EXPECT_LT(head, top - kCounters) << "one sees his face";
    float lowest = 9, highest = -9, fastest = 0;
    for (int frame = 0; frame < 60 * 25 && !boss.isHide; ++frame) {
      const Vec2 before = boss.object.World();
      Frames(1);
      const Vec2 now = boss.object.World();
      if (boss.isHide || (kind == EnemyID::BOSS_M5_DRAGON && hits == "3 3 3 3 ")) break;  // off to the wall
      lowest = std::min(lowest, now.y), highest = std::max(highest, now.y);
      fastest = std::max(fastest, (now - before).Length() / Time::frame);
      ASSERT_LE(std::abs(now.x), View::kHalfWidth - side + .01);
    }
    EXPECT_NEAR(lowest, View::Bottom() + bottom, .15);
    EXPECT_LE(highest, View::Top() - top + .01);
    EXPECT_NEAR(fastest / boss.stats.moveSpeed, pace, .05);
    boss.Deactive();
  }
}

TEST_F(Bosses, HangTheirBarsBelowTheirFeetWhereTheirHeadsReachTheCounters) {
  for (const EnemyID kind : {EnemyID::BOSS_M3_SHARK, EnemyID::BOSS_M5_DRAGON, EnemyID::BOSS_M6_OLDMAN}) {
    SCOPED_TRACE(NameOf(kind));
    BaseEnemy& boss = Spawn(kind, {0, View::Top() - 2});
    const Object& bar = boss.object.Part("statusBar");
    Frames(2);
    EXPECT_LT(bar.World().y, boss.GetCenterBodyPoint().y - .5f);
    boss.object.SetWorld({0, 0});
    Frames(2);
    EXPECT_GT(bar.World().y, boss.GetCenterBodyPoint().y + .5f);
    boss.Deactive();
  }
}

TEST_F(Bosses, CanBeHitFromTheMomentTheyComeIntoView) {
  BaseEnemy& boss = Spawn(EnemyID::BOSS_M6_TREE, {0, View::Top() + .2f});
  TestUnit& hero = AddUnit("hero");
  boss.TakeAttack(hero.GetNormalAttackData(1));
  EXPECT_EQ(boss.HpPercent(), 1);
  while (boss.object.World().y >= View::Top() && Time::now < 200) Play(.02);
  boss.TakeAttack(hero.GetNormalAttackData(1));
  EXPECT_LT(boss.HpPercent(), 1);
}

TEST_F(Bosses, TheWorldBossTakesNothingBeforeItHasReachedTheWall) {
  auto& boss = Spawn(EnemyID::WORLD_BOSS_ROBOT, {0, View::Top() - 1}).object.Get<WorldBossRobot>();
  TestUnit& hero = AddUnit("hero");
  boss.TakeAttack(hero.GetNormalAttackData(1));
  EXPECT_EQ(boss.totalTakenDamage, 0);
  while (hits.empty() && Time::now < 200) Play(.1);
  boss.TakeAttack(hero.GetNormalAttackData(1));
  EXPECT_GT(boss.totalTakenDamage, 0);
}

TEST_F(Bosses, TheKnightStrikesAtOnceAfterHisChargeAndRestsAsLongAsHisBlowTook) {
  Fight(EnemyID::BOSS_M8_KNIGHT, {0, 1});
  Play(1.7);
  EXPECT_EQ(hits, "3 ") << "3 units at 3 times 0.8";
  Play(10);
  EXPECT_GE(std::ranges::count(hits, ' '), 5) << hits;
}

TEST_F(Bosses, TheWorldBossTakesTurnsWithBeamAndHammerAndBeginsAnewAfterItsRockets) {
  Fight(EnemyID::WORLD_BOSS_ROBOT, {0, -1});
  Play(3.3);
  EXPECT_EQ(hits, "0.5 0.5 0.5 0.5 0.5 0.5 ") << "the beam lasts 3 s";
  Play(40);
  const std::regex round("((0.5 ){6}1 )+((0.5 ){6})?1.5 1.5 2.5 (0.5 ){6}1 .*");
  EXPECT_TRUE(std::regex_match(hits, round)) << hits;
}

TEST_F(Bosses, TheWitchLetsNineShardsRainOnceSheIsWeak) {
  BaseEnemy& witch = Fight(EnemyID::BOSS_M7_ICE_WITCH, {0, 4});
  witch.TakeDamage({{DamageType::UNKNOWN, witch.hp * .71f}, *castle, witch}, false);
  EXPECT_FLOAT_EQ(witch.stats.reduceDamageTaken, .3f);
  while (!witch.isHide && Time::now < 200) Play(.1);
  Play(2.5);
  EXPECT_TRUE(std::regex_match(hits, std::regex("((0.5 ){9}){4,6}"))) << hits;
}

// Burns go on while nobody can see them.
TEST_F(Bosses, MayFallWhileTheyAreGone) {
  for (const EnemyID kind : {EnemyID::BOSS_M3_KASSADIN, EnemyID::BOSS_M7_ICE_WITCH}) {
    SCOPED_TRACE(NameOf(kind));
    BaseEnemy& boss = Fight(kind, {0, 4});
    for (int tenths = 0; !boss.isHide && tenths < 900; ++tenths) Play(.1);
    ASSERT_TRUE(boss.isHide);
    Play(1.5);
    boss.TakeDamageOverTime({{DamageType::BURN, 1e9f}, *castle, boss});
    Play(5);
    EXPECT_FALSE(boss.object.Shown());
  }
}

// Each shows all it can do, round after round, and when it falls nobody is left who hurts the castle.
TEST_F(Bosses, AlternateTheirCommonAttacksWithTheirWorstOnes) {
  struct Row {
    EnemyID kind;
    const char* attacks;  // how the fight begins
  };
  const Row bosses[] = {
      {EnemyID::BOSS_M1_BASEBALL, "(1 ){5,6}3 1 "},
      {EnemyID::BOSS_M2_MAD_SCIENTIST, "(1 1.5 1.5 ){4}3 3 "},
      {EnemyID::BOSS_M2_SPACESHIP, "(1 1 1 1 3 ){2}"},
      {EnemyID::BOSS_M3_KASSADIN, "(1 1 1 1 3 ){2}"},
      {EnemyID::BOSS_M3_SHARK, "1 1 1 1 (c ){7}1 "},
      {EnemyID::BOSS_M4_CAR_ROCKET, "(1 ){8}(1.5 1 ){3}"},
      {EnemyID::BOSS_M4_TANK, "2 ([12] ){7}(1.5 [12] |[12] 1.5 ){4}"},
      {EnemyID::BOSS_M5_TANK, "1 1 1 "},
      {EnemyID::BOSS_M5_DRAGON, "(3 ){6}"},
      {EnemyID::BOSS_M6_OLDMAN, "(1 ){6}"},
      {EnemyID::BOSS_M6_TREE, "(1 1 3 ){3}"},
      {EnemyID::BOSS_M7_ICE_WITCH, "(1 1 1 ){5}"},
      {EnemyID::BOSS_M7_SNOW_CAR, "(0.7 ){15}(0.7 0.7 0.7 )?3 0.7 "},
      {EnemyID::BOSS_M8_KNIGHT, "3 (1 )*(3 )+1 "},
      {EnemyID::BOSS_M8_ELEPHANT, "(1 ){12}3 3 "},
  };
  for (const CampaignMapData& map : *GameData::staticData.campaign)
    for (const StageRecipe::Boss& boss : map.stages.bosses)
      EXPECT_TRUE(std::ranges::count(bosses, boss.id, &Row::kind) == 1) << NameOf(boss.id) << " needs a row here";

  TestUnit& hero = AddUnit("hero");
  hero.base.attack = 1e9;
  hero.ReloadStats();
  for (const auto& [kind, attacks] : bosses) {
    SCOPED_TRACE(NameOf(kind));
    chance.Seed(1);  // whatever the rows above have drawn
    BaseEnemy& boss = Fight(kind, {0, 5});
    const auto hasShownAll = [&, pattern = std::regex(attacks)] {
      return std::regex_search(hits, pattern, std::regex_constants::match_continuous);
    };
    for (int tenths = 0; !hasShownAll() && tenths < 1500; ++tenths) {
      Play(.1);
      EXPECT_LE(std::abs(boss.object.World().x), View::kHalfWidth - 1);
    }
    EXPECT_TRUE(hasShownAll()) << hits;
    while (boss.isHide || boss.isImmortal) Play(.1);
    boss.TakeAttack(hero.GetNormalAttackData(1));
    Play(4);
    hits.clear();
    Play(10);
    EXPECT_EQ(hits, "");
    EXPECT_TRUE(controller->GetEnemies().empty());
  }
}
}  // namespace
