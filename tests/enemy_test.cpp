/*
 * Plays short battles on a lane and checks how enemies walk, strike, suffer and die. A test spawns
 * enemies above the castle, lets time pass with Play, and strikes through TakeAttack with data
 * made by a TestUnit; it then reads positions, health and states, or counts events such as
 * CastleTakeDamage. The castle stands at the low end, so walking lowers y and a push raises it.
 * Several tests write to the shared DynamicValue instance and set it again before they end,
 * because the settings there steer whole battles.
 */
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/turrets/base_turret.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/turrets.h"
#include "data/campaign/campaign_map.h"
#include "data/modes/dynamic_value.h"
#include "lane_fixture.h"

namespace {
using Enemies = LaneTest;

TEST_F(Enemies, WalkToTheCastleHitItAndDieForABounty) {
  int deaths = 0, hits = 0;
  Listen(EventID::CastleTakeDamage, *castle, [&] { ++hits; });
  // Adds up ids instead of counting, so the expected 1 proves both that the event came once and
  // that it named this kind of enemy.
  Listen(EventID::EnemyDie, *castle, [&](Ref<BaseUnit> enemy) { deaths += enemy->id; });
  BaseEnemy& enemy = Spawn(EnemyID::STREET_1_BALANCE, {1, 0});
  enemy.bounty = 12;

  Play(1);
  // It started at y = 0, so after one second its y is its speed with a minus sign.
  EXPECT_NEAR(enemy.object.World().y, -enemy.stats.moveSpeed, .02);
  Play(3);
  const float standsAt = enemy.object.World().y;
  EXPECT_EQ(enemy.currentState, UnitState::ATTACK);
  EXPECT_NEAR(standsAt, -1.9, .1) << "its reach from the wall";
  EXPECT_EQ(hits, 1) << "at once";
  Play(3);
  EXPECT_EQ(hits, 3) << "a second after the end of each blow";
  // Compared exactly: between blows it must not creep forward.
  EXPECT_EQ(enemy.object.World().y, standsAt);

  TestUnit& hero = AddUnit("hero");
  enemy.TakeAttack(hero.GetNormalAttackData(1));
  EXPECT_EQ(enemy.currentState, UnitState::DIE);
  EXPECT_EQ(deaths, 1);
  // The bounty is paid at the moment of death, before the body has gone.
  EXPECT_EQ(controller->goldCollected, 12);
  Play(1.5);
  EXPECT_FALSE(enemy.object.Shown());
  EXPECT_TRUE(controller->GetEnemies().empty());

  BaseEnemy& next = Spawn(EnemyID::STREET_1_BALANCE, {0, -2});
  // A dead enemy is hidden and stored, so the old reference stays valid and the next spawn of its
  // kind reuses the object. Health, bounty and target must therefore be reset, or they would leak
  // from one life into the next.
  EXPECT_EQ(&next, &enemy) << "stored ones come back";
  EXPECT_EQ(next.HpPercent(), 1);
  EXPECT_EQ(next.bounty, 0);
  Play(.1);
  EXPECT_EQ(next.currentState, UnitState::ATTACK) << "it notices the castle anew";
}

TEST_F(Enemies, OnlyLoseTheBattleForThePlayerAfterTheFirstStages) {
  int falls = 0;
  castle->fallen.Connect(*castle, [&] { ++falls; });
  TestUnit& boss = AddUnit("boss");
  boss.base.attack = 1e6;
  // Changes to base take effect once ReloadStats has worked them into stats, hence this pair of
  // steps wherever a unit's attack is set.
  boss.ReloadStats();

  castle->TakeAttack(boss.GetNormalAttackData(.0005f));
  const float hurt = castle->hp;
  castle->AdjustMp(-20);
  EXPECT_LT(hurt, castle->stats.maxHp);
  Play(2);
  EXPECT_GT(castle->hp, hurt) << "it mends itself";
  // The tolerance is one second's worth of regeneration, so the check does not depend on the exact
  // moment at which mana is added.
  EXPECT_NEAR(castle->mp, castle->stats.maxMp - 20 + 2 * castle->stats.regenMpPerSecond,
              castle->stats.regenMpPerSecond);

  DynamicValue::Instance().lastPlayedCampaignStage = 102;
  castle->TakeAttack(boss.GetNormalAttackData(1));
  // At stage 102 the castle can drop to zero without the battle being lost; from 103 on the same
  // blow ends it.
  EXPECT_EQ(castle->hp, 0);
  EXPECT_EQ(falls, 0);
  castle->Renew();
  DynamicValue::Instance().lastPlayedCampaignStage = 103;
  boss.hp = 0;
  castle->TakeAttack(boss.GetNormalAttackData(1));
  EXPECT_EQ(falls, 0) << "whoever is dead hits nobody";
  boss.hp = 1;
  castle->TakeAttack(boss.GetNormalAttackData(1));
  // A second blow on a castle that has already fallen must not announce the fall again.
  castle->TakeAttack(boss.GetNormalAttackData(1));
  EXPECT_EQ(falls, 1);
  DynamicValue::Instance().lastPlayedCampaignStage = 101;
}

TEST_F(Enemies, ShowTheirHealthForFourSecondsHoweverOftenTheyAreHit) {
  TestUnit& hero = AddUnit("hero");
  // An attack of 1 leaves the tank alive through all the hits.
  hero.base.attack = 1;
  hero.ReloadStats();
  BaseEnemy& enemy = Spawn(EnemyID::STREET_5_TANK, {0, 4});
  Object &health = enemy.object.Part("healthBar"), &status = enemy.object.Part("statusBar");
  const auto hit = [&] { enemy.TakeAttack(hero.GetNormalAttackData(1)); };
  hit();
  Play(3);
  // The second hit comes at 3 seconds and does not prolong the display: the bar still shows at 3.9
  // and is gone at 4.1, counted from the first hit.
  hit();
  Play(.9);
  EXPECT_TRUE(health.Shown());
  Play(.2);
  EXPECT_FALSE(health.Shown());

  hit();
  status.Hide();  // as a boss that vanishes
  Play(1);
  // The four seconds begin anew when the status bar returns: 3.9 seconds after that, and 4.9 after
  // the hit, the health still shows.
  status.Show();
  Play(3.9);
  EXPECT_TRUE(health.Shown());
  Play(.2);
  EXPECT_FALSE(health.Shown());

  const BaseEnemy& captain = Spawn(EnemyID::STREET_5_TANK, {1, 4}, EnemyType::ELITE);
  Play(5);
  EXPECT_TRUE(captain.object.Part("healthBar").Shown()) << "his sign would hang in the air";

  BaseEnemy& boss = Spawn(EnemyID::STREET_5_TANK, {-1, 4}, EnemyType::BOSS);
  const Object& ofBoss = boss.object.Part("healthBar");
  // A boss shows no bar until his first hit, and from then on it stays, even past the four
  // seconds.
  EXPECT_FALSE(ofBoss.Shown()) << "it would fly in alone, before him";
  boss.TakeAttack(hero.GetNormalAttackData(1));
  Play(5);
  EXPECT_TRUE(ofBoss.Shown());
}

TEST_F(Enemies, OfACrowdStandOutOnceTheyAreNearlyDoneFor) {
  TestUnit& hero = AddUnit("hero");
  BaseEnemy& enemy = Spawn(EnemyID::STREET_5_TANK, {0, 4});
  const Group& health = enemy.object.Part("healthBar").Get<Group>();
  const auto opacityAt = [&](float percent) {
    // The extra 1 makes up for the hit that follows, so health ends at about the percentage asked
    // for. The opacity is read at once, with no frame between.
    enemy.hp = enemy.stats.maxHp * percent + 1;
    hero.base.attack = 1;
    hero.ReloadStats();
    enemy.TakeAttack(hero.GetNormalAttackData(1));
    return health.alpha;
  };
  EXPECT_LT(opacityAt(.95f), .6f);
  EXPECT_EQ(opacityAt(.5f), 1);
}

TEST_F(Enemies, ThatThrowStayAwayFromTheWall) {
  int hits = 0;
  Listen(EventID::CastleTakeDamage, *castle, [&] { ++hits; });
  const BaseEnemy& enemy = Spawn(EnemyID::STREET_4_RANGED, {0, 1.5});
  Play(2);
  // Fighters who strike by hand stop near -1.9; this one has already hit the castle from above .5.
  EXPECT_GT(enemy.object.World().y, .5);
  EXPECT_EQ(hits, 1);
}

// The ballista's bolts, from the wall to the far end of the lane.
TEST_F(Enemies, FallToTheTurretThatAimsByItself) {
  DynamicValue& battle = DynamicValue::Instance();
  // The team and the firing mode are set before the turret is made, so that it finds them when it
  // starts.
  battle.playerTeamData.turret = {{{.level = 1}, TurretID::BALISTA}};
  battle.isAutoFire = true;
  auto& turret = Object::Instantiate("models/battle/turrets/3").Get<BaseTurret>();
  turret.Init(int(TurretID::BALISTA));
  turret.Active(castle->TurretPosition());

  const BaseEnemy& near = Spawn(EnemyID::STREET_1_BALANCE, {-2, 1});
  const BaseEnemy& far = Spawn(EnemyID::STREET_1_BALANCE, {2, 2.5});
  Play(1);
  EXPECT_LT(near.HpPercent(), 1);
  // Of two targets the turret takes the one closer to the wall first and leaves the other whole.
  EXPECT_EQ(far.HpPercent(), 1);
  Play(6);
  EXPECT_TRUE(controller->GetEnemies().empty());
  EXPECT_GE(turret.totalDamageDealt, 56);

  // With automatic fire off, two seconds pass without a shot, which shows that the later damage
  // comes from the manual aim.
  PostEvent(EventID::ToggleAutoFire, false);
  const BaseEnemy& next = Spawn(EnemyID::STREET_5_TANK, {0, 2.5});
  Play(2);
  EXPECT_EQ(next.HpPercent(), 1);
  turret.ManualAim(next.GetCenterBodyPoint(), TurretAim::TAP);
  Play(1);
  EXPECT_LT(next.HpPercent(), 1);
  battle.playerTeamData = {};
}

TEST_F(Enemies, AreStrongerAsElitesAndInHardMode) {
  const BaseEnemy& common = Spawn(EnemyID::STREET_1_BALANCE, {-1, 3});
  BaseEnemy& elite = Spawn(EnemyID::STREET_1_BALANCE, {1, 3}, EnemyType::ELITE);
  EXPECT_FLOAT_EQ(elite.hp, common.hp * 11);
  EXPECT_FLOAT_EQ(elite.stats.attack, common.stats.attack * 1.3f);

  // Set before the spawn, since health is worked out there; the common enemy from before keeps its
  // own and serves as the measure. Half the map's factor is added: a factor of 3 would give 1 + 3
  // / 2 = 2.5 times the health.
  DynamicValue::Instance().isPlayingCampaignHard = true;
  const float factor = GameData::staticData.campaign->GetMapData(0)->scaleHpModeHard;
  EXPECT_FLOAT_EQ(Spawn(EnemyID::STREET_1_BALANCE, {0, 3}).hp, common.hp * (1 + factor / 2));
  DynamicValue::Instance().isPlayingCampaignHard = false;

  Play(10);
  EXPECT_NEAR(elite.object.World().y, common.object.World().y, .02) << "larger, but it reaches no further";
}

TEST_F(Enemies, StandStillWhileStunnedAndArePushedUpTheLane) {
  TestUnit& hero = AddUnit("hero");
  hero.base.attack = 1;
  hero.ReloadStats();
  BaseEnemy& enemy = Spawn(EnemyID::STREET_5_TANK, {0, 2});
  const auto control = [&](CrowdControlType type, float value) {
    enemy.TakeAttack(
        {.attacker = hero, .listCrowdControlData = {{.attacker = hero, .type = type, .duration = 1, .value = value}}});
  };
  control(CrowdControlType::KNOCKBACK, 1);
  // A knockback of 1 lifts it from 2 to exactly 3 within the call, before a frame has run.
  EXPECT_EQ(enemy.object.World().y, 3);
  control(CrowdControlType::STUN, 0);
  // At .8 seconds the one-second stun still holds; at 1.8 it is over and the enemy walks again.
  Play(.8);
  EXPECT_EQ(enemy.object.World().y, 3);
  Play(1);
  EXPECT_LT(enemy.object.World().y, 3);

  controller->enemySpeedTimeScale = 0;
  const float before = enemy.object.World().y;
  Play(1);
  EXPECT_EQ(enemy.object.World().y, before);
}

TEST_F(Enemies, PushedFromTheWallWhileStunnedWalkOnlyWhenTheyAreFree) {
  TestUnit& hero = AddUnit("hero");
  BaseEnemy& enemy = Spawn(EnemyID::STREET_1_BALANCE, {0, -2});
  Play(.1);
  ASSERT_EQ(enemy.currentState, UnitState::ATTACK);
  // Both effects arrive in one call, and the short push ends long before the stun. Its end must
  // not set the enemy walking: at .8 seconds it stands idle where it was pushed, at 1.3 it walks
  // back.
  enemy.ccController->TakeCC({{.attacker = hero, .type = CrowdControlType::STUN, .duration = 1},
                              {.attacker = hero, .type = CrowdControlType::KNOCKBACK, .duration = .1f, .value = 1}});
  const float pushed = enemy.object.World().y;
  EXPECT_GT(pushed, -1.5);
  const auto clip = [&] { return enemy.object.FindBelow<Clips>().front()->Current(); };
  Play(.8);
  EXPECT_EQ(clip(), "idle");
  EXPECT_EQ(enemy.object.World().y, pushed);
  Play(.5);
  EXPECT_EQ(clip(), "walk");
  EXPECT_LT(enemy.object.World().y, pushed);
}

TEST_F(Enemies, FrozenOnesStayFrozenWhenAStunOnThemEnds) {
  TestUnit& hero = AddUnit("hero");
  BaseEnemy& enemy = Spawn(EnemyID::STREET_1_BALANCE, {0, -2});
  Play(.1);
  ASSERT_EQ(enemy.currentState, UnitState::ATTACK);
  enemy.ccController->TakeCC({{.attacker = hero, .type = CrowdControlType::FREEZE, .duration = 3}});
  // Both shorter effects run out after half a second, while the freeze lasts three. Whichever ends
  // first must not release what another still holds.
  for (const auto type : {CrowdControlType::STUN, CrowdControlType::PARALYZE})
    enemy.ccController->TakeCC({{.attacker = hero, .type = type, .duration = .5f}});
  // Counting starts here, so a blow from the first tenth of a second is left out.
  int hits = 0;
  Listen(EventID::CastleTakeDamage, *castle, [&] { ++hits; });
  Play(2.9);
  EXPECT_EQ(hits, 0);
  Play(1);
  EXPECT_EQ(hits, 1);
}

TEST_F(Enemies, WhoComesWhileAllAreHeldWaitsWithThem) {
  // The hold comes before the spawn, so it has to reach enemies that did not exist when it was
  // given.
  controller->SetActiveEnemies(false);
  const BaseEnemy& late = Spawn(EnemyID::STREET_1_BALANCE, {0, 2});
  Play(1);
  EXPECT_EQ(late.object.World().y, 2);
  controller->SetActiveEnemies(true);
  Play(1);
  EXPECT_LT(late.object.World().y, 2);
}

TEST_F(Enemies, InBoatsParachutesOrSnowballsAreOutOfReachUntilTheyComeOut) {
  TestUnit& hero = AddUnit("hero");
  const std::pair<EnemyID, double> safeSeconds[] = {{EnemyID::PIRATE_25_BALANCE, 2.66},
                                                    {EnemyID::BARRACK_35_RANGED, 2.5},
                                                    {EnemyID::JUNGLE_55_BALANCE, 2},
                                                    {EnemyID::ICE_66_FAST, 3.7}};
  for (const auto& [kind, seconds] : safeSeconds) {
    SCOPED_TRACE(NameOf(kind));
    BaseEnemy& enemy = Spawn(kind, {0, 6.6f});
    // Tested a tenth of a second on either side of the limit: for 2.66 the attack at 2.56 must do
    // nothing and the one at 2.76 must hurt.
    Play(seconds - .1);
    AttackData attack = hero.GetNormalAttackData(1);
    // No type is named, so the default applies, which is a stun. While out of reach the enemy must
    // escape this as well as the damage.
    attack.listCrowdControlData = {{.attacker = hero, .duration = 1}};
    enemy.TakeAttack(attack);
    EXPECT_EQ(enemy.HpPercent(), 1);
    EXPECT_FALSE(enemy.ccController->IsStun());
    Play(.2);
    enemy.TakeAttack(hero.GetNormalAttackData(1));
    EXPECT_LT(enemy.HpPercent(), 1);
  }
}

TEST_F(Enemies, ThatArriveNearTheWallNeverGetThroughIt) {
  // Thirty enemies from one point, of kinds that arrive by boat, parachute or snowball; wherever
  // they come out, they must stay above the castle's front.
  for (int i = 0; i < 10; ++i)
    for (const EnemyID kind : {EnemyID::PIRATE_25_BALANCE, EnemyID::BARRACK_35_RANGED, EnemyID::ICE_66_FAST})
      Spawn(kind, {0, 5});
  Play(7);
  for (const Ref<BaseUnit>& enemy : controller->GetEnemies()) EXPECT_GT(enemy->object.World().y, castle->Front());
}

TEST_F(Enemies, StunnedAsTheyComeOutStrikeOnlyWhenTheyAreFree) {
  TestUnit& hero = AddUnit("hero");
  BaseEnemy& enemy = Spawn(EnemyID::BARRACK_35_RANGED, {0, 0});  // it lands before the wall
  while (enemy.isImmortal) Play(.1);
  // A weak blow, so that the enemy lives through it and its six-second stun can be watched:
  // nothing at 5.5 seconds, a strike by 7.5.
  AttackData attack = hero.GetNormalAttackData(.01f);
  attack.listCrowdControlData = {{.attacker = hero, .duration = 6}};
  enemy.TakeAttack(attack);
  int hits = 0;
  Listen(EventID::CastleTakeDamage, *castle, [&] { ++hits; });
  Play(5.5);
  EXPECT_TRUE(enemy.ccController->IsStun());
  EXPECT_EQ(hits, 0);
  Play(2);
  EXPECT_GT(hits, 0);
}

TEST_F(Enemies, ThrownByACatapultGetUpBeforeTheWallAndFight) {
  BaseEnemy& catapult = Spawn(EnemyID::VIKING_46_RANGED, {0, 2});
  while (controller->GetEnemies().size() < 2 && Time::now < 200) Play(.1);
  // The newest enemy is last in the list, so this is the thrown one. It takes its level from the
  // catapult.
  const Ref<BaseUnit> thrown = controller->GetEnemies().back();
  EXPECT_EQ(thrown->id, int(EnemyID::VIKING_47_FAST));
  EXPECT_EQ(thrown->level, catapult.level);
  EXPECT_EQ(castle->HpPercent(), 1) << "the throw itself hurts nobody";
  // With the catapult out of play, any further damage to the castle must come from the one it
  // threw.
  catapult.Deactive();
  Play(3);
  EXPECT_LT(castle->HpPercent(), 1);
}

// Each walks, hits the wall in its own way and dies; whatever goes wrong logs an error.
TEST_F(Enemies, OfTheWholeCampaignCanFight) {
  std::set<EnemyID> kinds;
  for (const CampaignMapData& map : *GameData::staticData.campaign)
    for (const CampaignStageData& stage : GameData::staticData.campaign->GetStages(map.mapIndex))
      for (const CampaignSpawnWaveData& wave : stage.waves)
        for (const GroupSpawnData& group : wave.GetAllGroups()) kinds.insert(group.id);
  // Makes sure the campaign was really read: with an empty set the loop below would pass without
  // testing anything.
  EXPECT_GT(kinds.size(), 50);

  TestUnit& hero = AddUnit("hero");
  hero.base.attack = 1e9;
  hero.ReloadStats();
  int hits = 0;
  Listen(EventID::CastleTakeDamage, *castle, [&] { ++hits; });
  for (const EnemyID kind : kinds) {
    SCOPED_TRACE(NameOf(kind));
    hits = 0;
    // Restores the castle for each kind, so that damage does not add up over the whole campaign.
    castle->Renew();
    BaseEnemy& enemy = Spawn(kind, {0, 6.6f});
    // Stops at the first hit, and gives up after 40 seconds so that a kind which never strikes
    // fails instead of hanging.
    for (int seconds = 0; hits == 0 && seconds < 40; ++seconds) Play(1);
    EXPECT_GT(hits, 0);
    enemy.TakeAttack(hero.GetNormalAttackData(1));
    Play(2);
    EXPECT_FALSE(enemy.object.Shown());
    // Some kinds call others to the lane; these must die too, or their blows would count for the
    // next kind.
    for (const Ref<BaseUnit>& called : controller->GetEnemies()) called->TakeAttack(hero.GetNormalAttackData(1));
    Play(2);
  }
}
}  // namespace
