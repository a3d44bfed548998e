// What sets one hero's attacks apart from another's: fans, counters, limits and times.
#include <map>
#include <set>

#include "battle_fixture.h"
#include "battle_realtime/bosses/world_boss.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/event_dispatcher.h"
#include "core/facing.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "engine/draw/view.h"
#include "heroes_realtime/base/base_hero.h"

namespace {
class HeroKits : public BattleTest {
protected:
  using enum HeroID;

  struct Flying {
    float turn;  // degrees from his target
    AttackData attack;
    float angle;
    Vec2 place;
  };
  Ref<BasePlayer> hero;
  std::vector<ProcessedAttackData> hits;  // his
  int skillsTold = 0;

  // He has learned all that there is, and stands before somebody who takes a lot.
  void BeginWith(HeroID id, int level = 181) {
    hero = BeginWithTeam({id}, level).heroes.at(0)->object.Get<BasePlayer>();
    hits.clear();
    skillsTold = 0;
    BaseCastle::Instance()->isImmortal = true;
    Listen(EventID::EnemyTakeDamage, *hero, [this](const ProcessedAttackData& hit) {
      const bool isOfTest = hit.victim->hp > 1e8f;  // the stage sends its own
      if (isOfTest && hit.attacker.Get() == hero.Get()) hits.push_back(hit);
    });
    Listen(EventID::UseActiveSkill, *hero, [this](int) { ++skillsTold; });
    hero->target = AddEnemy();
  }
  Vec2 Ahead() const { return hero->object.World() + Vec2{0, 4}; }
  BaseEnemy& AddEnemy(EnemyID kind = EnemyID::STREET_1_BALANCE) {
    BaseEnemy& enemy = BaseEnemy::Spawn(kind, GameController::Instance()->object, {.place = Ahead()});
    enemy.hp = enemy.stats.maxHp = 1e9f;
    enemy.stats.moveSpeed = 0;
    return enemy;
  }

  void Attack() {  // at once, without his clip
    struct Inside : BasePlayer {
      using BasePlayer::ReleaseNormalAttack;
    };
    (hero.Get()->*&Inside::ReleaseNormalAttack)();
  }
  std::vector<Flying> CatchBullets() {  // from right to left
    std::vector<Flying> caught;
    for (BaseBullet* bullet : GameController::Instance()->object.FindBelow<BaseBullet>()) {
      if (!bullet->object.Shown() || bullet->attack.attacker.Get() != hero.Get()) continue;
      const float aim = AngleFromUp(hero->target->GetCenterBodyPoint() - bullet->object.World());
      caught.push_back({bullet->object.angle - aim, bullet->attack, bullet->object.angle, bullet->object.World()});
      bullet->object.Hide();
    }
    std::ranges::sort(caught, {}, &Flying::turn);
    return caught;
  }
  std::vector<Flying> Volley() {
    Attack();
    return CatchBullets();
  }
  void HoldFire() { hero->Enable(false); }
  std::size_t CountHits(DamageType type) const { return std::size_t(std::ranges::count(hits, type, &HitResult::type)); }
};

TEST_F(HeroKits, FansHaveTheirAnglesAndShares) {
  struct Fan {
    HeroID id;
    std::vector<float> turns, shares;
    DamageType outer = DamageType::NORMAL_ATTACK;
    float rageAfter = -1;  // seconds; 0: by his skill
  };
  const Fan fans[] = {{JAKE, {-16, -8, 0, 8, 16}, {.35f, .35f, .35f, .35f, .35f}},
                      {VALERIO, {-5, 0, 5}, {.35f, 1, .35f}, DamageType::UNKNOWN},
                      {JOKER, {-7.5f, 0, 7.5f}, {.35f, 1, .35f}, DamageType::UNKNOWN},
                      {KRATOS, {-10, 0, 10}, {.3f, 1, .3f}},
                      {AKASHA, {-10, 0, 10}, {.3f, 1, .3f}},
                      {NIKITA, {-10, 0, 10}, {.3f, 1, .3f}},
                      {WUKONG, {-10, 0, 10}, {.3f, 1, .3f}},
                      {JESSIE, {-5, 0, 5}, {.4f, .4f, .4f}},
                      {RUBEUS, {-5, 0, 5}, {.4f, .4f, .4f}},
                      {TRITON, {-5, 0, 5}, {.7f, .7f, .7f}},
                      {BRUN, {-7.5f, -2.5f, 2.5f, 7.5f}, {.3675f, .3675f, .3675f, .3675f}},
                      {YANGFEI, {-7.5f, -2.5f, 2.5f, 7.5f}, {.35f, .35f, .35f, .35f}},
                      {.id = RAMBO, .turns = {-10, 0, 10}, .shares = {.4f, .4f, .4f}, .rageAfter = 0},
                      {.id = KARDEL, .turns = {-10, 0, 10}, .shares = {.3f, 1, .3f}, .rageAfter = 0},
                      {.id = GOKU, .turns = {-20, -10, 0, 10}, .shares = {.35f, .35f, .35f, .35f}, .rageAfter = 9.2f}};
  for (const Fan& fan : fans) {
    SCOPED_TRACE(NameOf(fan.id));
    BeginWith(fan.id);
    HoldFire();
    if (fan.rageAfter == 0) hero->UseActiveSkill({});
    if (fan.rageAfter > 0) {
      Play(fan.rageAfter);
      hero->target = AddEnemy();
    }
    const std::vector<Flying> bullets = Volley();
    ASSERT_EQ(bullets.size(), fan.turns.size());
    for (std::size_t i = 0; i < bullets.size(); ++i) {
      EXPECT_NEAR(bullets[i].turn, fan.turns[i], std::abs(fan.turns[i]) * .13f + .1f);  // seen from beyond the muzzle
      EXPECT_FLOAT_EQ(bullets[i].attack.damageMultiply, fan.shares[i]);
    }
    EXPECT_EQ(bullets.front().attack.type, fan.outer);
  }
}

TEST_F(HeroKits, SpecialAttacksComeAtTheirCounts) {
  using Is = std::function<bool(const std::vector<Flying>&)>;
  const auto stronger = [](float than) -> Is {
    return [than](const auto& bullets) { return bullets[bullets.size() / 2].attack.damageMultiply > than; };
  };
  const std::tuple<HeroID, std::vector<int>, Is> cases[] = {
      {JAKE, {4, 8, 12, 16}, stronger(.35f)},
      {JOKER, {4, 8, 12, 16}, stronger(1)},
      {MERCURY, {4, 8, 12, 16}, stronger(1)},
      {INISTAR, {6, 11, 16}, stronger(1)},
      {NIKITA,
       {4, 8, 12, 16},
       [](const auto& bullets) {
         EXPECT_TRUE(bullets[0].attack.listDamageOverTimeData.empty());
         return !bullets[1].attack.listDamageOverTimeData.empty();
       }},
      {AKASHA, {3, 6, 9, 12, 15}, [](const auto& bullets) { return bullets[0].attack.isPureDamage; }},
      {DEADPOOL, {5, 9, 13}, [this](const auto&) { return hits.size() == 5; }},
      {YANGFEI, {8, 15}, [](const auto& bullets) {
         EXPECT_TRUE(bullets.back().attack.listStatsAdjustmentData.empty());
         BaseCastle& castle = *BaseCastle::Instance();
         return std::exchange(castle.mp, 0.f) > 0 || std::ranges::any_of(bullets, [](const Flying& bullet) {
                  return !bullet.attack.listStatsAdjustmentData.empty();
                });
       }}};
  for (const auto& [id, expected, isSpecial] : cases) {
    BeginWith(id);
    for (int more = 0; more < 6; ++more) AddEnemy();
    BaseCastle::Instance()->mp = 0;
    std::vector<int> special;
    for (int attack = 1; attack <= 16; ++attack) {
      hits.clear();
      if (isSpecial(Volley())) special.push_back(attack);
    }
    EXPECT_EQ(special, expected) << NameOf(id);
  }
}

TEST_F(HeroKits, AreasHoldNoMoreThanTheirLimits) {
  struct Limit {
    HeroID id;
    float seconds;  // after his skill's button; 0: a normal attack
    std::size_t most;
  };
  for (const Limit& limit : {Limit{DEADPOOL, 0, 3},
                             {MIZUKI, 0, 3},
                             {RAIZIN, 0, 5},
                             {TRISTINA, 0, 20},
                             {WUKONG, 1, 20},
                             {MERCURY, 2, 30},
                             {NYX, 1.5f, 50},
                             {PAVEL, 1.2f, 55}}) {
    BeginWith(limit.id);
    for (int more = 0; more < 54; ++more) AddEnemy().PauseAction(true);
    HoldFire();
    limit.seconds > 0 ? hero->UseActiveSkill(Ahead()) : Attack();
    Play(std::max(limit.seconds, .3f));
    std::set<int> victims;
    for (const ProcessedAttackData& hit : hits) victims.insert(hit.victim->battleId);
    EXPECT_EQ(victims.size(), limit.most) << NameOf(limit.id);
  }
}

// More bolts are each weaker, and no more than five enemies are looked at.
TEST_F(HeroKits, RaizinsLightningDoesMoreWithEachLevelOfIt) {
  float before = 0;
  for (const int level : {41, 101, 161}) {
    user.heroes.acquired.clear();
    BeginWith(RAIZIN, level);
    for (int more = 0; more < 4; ++more) AddEnemy().PauseAction(true);
    HoldFire();
    Attack();
    Play(.3f);
    float ofLeaps = 0;
    for (const ProcessedAttackData& hit : hits)
      if (hit.type == DamageType::SPLASH) ofLeaps += hit.damage / hero->stats.attack;
    EXPECT_GT(ofLeaps, before * 1.1f) << "at level " << level;
    before = ofLeaps;
  }
}

TEST_F(HeroKits, SkillsAreToldAtTheirTimesOrNever) {
  const std::pair<HeroID, float> told[] = {{DALTON, .4f}, {RAIZIN, .85f}, {DR_STRANGE, 1.3f},
                                           {JAKE, .65f},  {ZELOS, 1},     {ICE_ELEMENTAL, 1}};
  for (const auto& [id, seconds] : told) {
    BeginWith(id);
    hero->UseActiveSkill(Ahead());
    Play(seconds - .05f);
    EXPECT_EQ(skillsTold, 0) << NameOf(id);
    Play(.1f);
    EXPECT_EQ(skillsTold, 1) << NameOf(id);
  }
  for (const HeroID id : {JUSTER, RAMBO, HEIRANI, VALERIO, KAREN, BIG_DADDY, EDWIN, JOKER, IRON_MAN, LILY, KARDEL, LYNN,
                          NIKITA, ALLERIA}) {
    BeginWith(id);
    hero->UseActiveSkill(Ahead());
    Play(1.1f);
    EXPECT_EQ(skillsTold, id == ALLERIA ? 2 : 0) << NameOf(id);
  }
}

TEST_F(HeroKits, SkillsHitSoOftenAndSoHard) {
  struct Hits {
    HeroID id;
    float seconds;
    std::size_t count;
    float first;  // of his damage per second
    DamageType type = DamageType::ACTIVE_SKILL;
    bool isOfAttack = false;  // ... or of one attack
    int level = 181;          // lower where a hit gains by what it leaves
  };
  const Hits cases[] = {{DALTON, 1, 1, 4, DamageType::UNKNOWN},
                        {PAVEL, 7.2f, 24, .25f * 1.5f / 4, DamageType::UNKNOWN},
                        {TRISTINA, 2, 6, 1.1f},
                        {RAIZIN, 1.2f, 1, 3},
                        {HEIRANI, 2.6f, 16, 28.f / 16},
                        {VALERIO, 4.6f, 8, 4.f / 8},
                        {DEADPOOL, 4, 12, 8.f / 12},
                        {BRUN, 6.2f, 20, 7.f / 20},
                        {IRON_MAN, 6, 16, 7.f / 16},
                        {GOKU, 4.5f, 15, 1.1f},
                        {MAREK, 6.6f, 12, .5f * 4 / 4},
                        {NATRA, 6.6f, 12, 5.f / 12},
                        {KAIN, 2.2f, 4, 1.2f},
                        {.id = SOPHIA, .seconds = 4.6f, .count = 8, .first = 3.5f / 8, .level = 61},
                        {NIKITA, 4, 15, 3.f / 15},
                        {ZELOS, 7.2f, 12, .5f * 3 / 4},
                        {WUKONG, 1, 1, 3.5f},
                        {.id = ICE_ELEMENTAL, .seconds = 6.2f, .count = 26, .first = 3.6f / 26, .level = 61},
                        {INISTAR, 2, 4, 4.f / 3},
                        {.id = TRITON, .seconds = 3, .count = 1, .first = 3, .isOfAttack = true, .level = 61},
                        {.id = MIZUKI, .seconds = 1.5f, .count = 6, .first = 6.5f / 6, .isOfAttack = true}};
  for (const Hits& skill : cases) {
    SCOPED_TRACE(NameOf(skill.id));
    BeginWith(skill.id, skill.level);
    HoldFire();
    const Ref<BaseUnit> enemy = hero->target;
    const float whole = skill.isOfAttack ? hero->stats.attack : hero->stats.DamagePerSecond();
    hero->UseActiveSkill(Ahead());
    for (float played = 0; played < skill.seconds; played += .1f) {
      enemy->object.SetWorld(Ahead());
      Play(.1f);
    }
    std::erase_if(hits, [&](const ProcessedAttackData& hit) { return hit.victim != enemy || hit.type != skill.type; });
    EXPECT_EQ(hits.size(), skill.count);
    if (!hits.empty()) EXPECT_NEAR(hits.front().damage / whole, skill.first, skill.first * .03f);
  }
}

TEST_F(HeroKits, SkillsSendSoManyBullets) {
  const std::tuple<HeroID, int, float, std::size_t, float> cases[] = {
      // his level, seconds, bullets, and each of them in his damage per second
      {ALLERIA, 181, 1.2f, 2, 1.8f},
      {JAKE, 181, 1, 1, 3.5f},

      {MINA, 181, 1, 3, 2.25f},
      {KAREN, 181, 1, 1, 3.2f},
      {EDWIN, 181, 1.5f, 5 * 3, .5f},
      {JOKER, 1, 3, 10 * 5, .35f},
      {AKASHA, 181, 1, 7, 2},
      {NIDIA, 181, 1, 3, 1.6f},
      {JESSIE, 181, 3.8f, 3 * 5, 1.5f},
      {RUBEUS, 181, 1, 9, 2.2f},
      {LUCIAN, 181, 5.5f, 50, 12.f / 50},
      {DR_STRANGE, 61, 7, 12 * 6, 2 / 1.166f}};  // his go by one attack
  for (const auto& [id, level, seconds, count, share] : cases) {
    SCOPED_TRACE(NameOf(id));
    BeginWith(id, level);
    HoldFire();
    hero->target->object.SetWorld({0, View::Top() + 1});
    const float attacksPerSecond = hero->stats.attackPerSecond;
    std::vector<Flying> bullets;
    hero->UseActiveSkill(Ahead());
    for (const double end = Time::now + seconds; Time::now < end; Frames(1))
      for (const Flying& bullet : CatchBullets()) bullets.push_back(bullet);
    ASSERT_EQ(bullets.size(), count);
    EXPECT_NEAR(bullets.front().attack.damageMultiply / attacksPerSecond, share, .001);
  }
}

TEST_F(HeroKits, DaggersOfALaterWaveStillLeaveTheSameSpot) {
  BeginWith(EDWIN);
  HoldFire();
  std::vector<float> places;
  hero->UseActiveSkill(Ahead());
  for (const double end = Time::now + 1.5; Time::now < end; Frames(1))
    for (const Flying& dagger : CatchBullets()) {
      if (places.empty()) hero->object.position.x += 1;
      places.push_back(dagger.place.x);
    }
  ASSERT_EQ(places.size(), 15u);
  for (const float x : places) EXPECT_NEAR(x, places[0], .3f);
}

TEST_F(HeroKits, AllOfABarrageFliesTheSameWay) {
  BeginWith(LUCIAN);
  HoldFire();
  hero->UseActiveSkill(hero->object.World() + Vec2{3, 3});
  int shots = 0;
  for (const double end = Time::now + 1; Time::now < end; Frames(1))
    for (const Flying& shot : CatchBullets()) {
      EXPECT_NEAR(shot.angle, -45, .01);
      ++shots;
    }
  EXPECT_GE(shots, 9);
}

TEST_F(HeroKits, WhatRoamsTheFieldHitsSoHard) {
  const std::tuple<HeroID, float, float, bool> cases[] = {
      // seconds; the weakest hit in attacks, or else in damage per second
      {KRATOS, 2.5f, .2f, false}, {MERCURY, 2, 3, false}, {VERIVUV, 2, 1, false}, {JUSTER, 6.5f, 1.4f, false},
      {AKASHA, 6, .5f, false},    {LILY, 4, .8f, true},   {YURI, 2, 1.5f, true},  {MIST, 4, 2.2f, true}};
  for (const auto& [id, seconds, share, isOfAttack] : cases) {
    SCOPED_TRACE(NameOf(id));
    BeginWith(id, 61);
    HoldFire();
    hero->target->PauseAction(true);
    for (const float x : {-2.f, 0.f, 2.f})
      for (const float y : {0.f, 2.f, 4.f}) {
        BaseEnemy& enemy = AddEnemy();
        enemy.object.SetWorld({x, y});
        enemy.PauseAction(true);
      }
    const float whole = isOfAttack ? hero->stats.attack : hero->stats.DamagePerSecond();
    hero->UseActiveSkill(Ahead());
    Play(seconds);
    std::erase_if(hits, [](const ProcessedAttackData& hit) { return hit.type != DamageType::ACTIVE_SKILL; });
    ASSERT_FALSE(hits.empty());
    EXPECT_NEAR(std::ranges::min(hits, {}, &HitResult::damage).damage / whole, share, share * .03f);
  }
}

TEST_F(HeroKits, BuffsReachOnlyThoseForWhomTheyAre) {
  // The first of the line casts; so many of it have more of that stat afterwards.
  const std::tuple<std::vector<HeroID>, float Stats::*, int> cases[] = {
      {{LYNN, DALTON, PAVEL, JAKE}, &Stats::attackPerSecond, 1 + 2},
      {{LYNN, DALTON, MINA, LILY}, &Stats::attackPerSecond, 1 + 1},
      {{ZELOS, NYX, DALTON, LILY}, &Stats::critDamage, 1},
      {{SERAPHINA, NYX, DALTON, LILY}, &Stats::critDamage, 4}};
  for (const auto& [ids, stat, buffed] : cases) {
    const auto heroes = BeginWithTeam(ids).heroes;
    std::map<int, float> before;
    for (const Ref<BaseUnit>& one : heroes) before[one->id] = one->stats.*stat;
    heroes.at(0)->object.Get<BasePlayer>().UseActiveSkill({});
    Play(1.1f);
    EXPECT_EQ(std::ranges::count_if(heroes, [&](const auto& one) { return one->stats.*stat > before[one->id]; }),
              buffed)
        << NameOf(ids[0]);
  }
}

TEST_F(HeroKits, TimeIsSlowForItsSecondsAndNinetyNineTimes) {
  BeginWith(DR_STRANGE, 61);
  HoldFire();
  const BaseEnemy& boss = AddEnemy(EnemyID::WORLD_BOSS_ROBOT);
  const float attack = boss.stats.attack;
  hero->UseActiveSkill({});
  Play(1.3f + 4.9f);
  EXPECT_FLOAT_EQ(GameController::Instance()->enemySpeedTimeScale, .5f);
  EXPECT_NEAR(boss.stats.attack / attack, .5f, .01);
  Play(.2f);
  EXPECT_FLOAT_EQ(GameController::Instance()->enemySpeedTimeScale, 1);
  EXPECT_NEAR(boss.stats.attack / attack, 1, .02);

  struct Inside : BaseHero {
    using BaseHero::CastSkill;
  };
  int uses = 1;
  for (; uses < 200 && hero->IsAvailableSkill(); ++uses) (hero->object.Get<BaseHero>().*&Inside::CastSkill)();
  EXPECT_EQ(uses, 99);
}

TEST_F(HeroKits, TheWorldBossBleedsByHerAttackAndKeepsItsDefence) {
  BeginWith(YANGFEI);
  HoldFire();
  const BaseEnemy& boss = AddEnemy(EnemyID::WORLD_BOSS_ROBOT);
  std::vector<ProcessedAttackData> ticks;
  Listen(EventID::EnemyTakeDamage, *hero, [&](const ProcessedAttackData& hit) {
    if (hit.victim.Get() == &boss && hit.type == DamageType::BLEED) ticks.push_back(hit);
  });
  hero->stats.attack = 1e5f;  // far more than a twentieth of its HP
  hero->UseActiveSkill({});
  Play(6.6f);
  ASSERT_EQ(ticks.size(), 4u);
  const float kept = StatsUtils::GetDamageReducedByDefense(boss.stats.defense, boss.level);
  EXPECT_NEAR(ticks[0].damage, 2e5f * (1 - kept), 10);
  EXPECT_FALSE(ticks[0].isIgnoreDefense);
}

TEST_F(HeroKits, WhoComesAfterTheDanceDoesNotBleed) {
  BeginWith(YANGFEI);
  HoldFire();
  BaseEnemy& fallen = AddEnemy();
  BaseEnemy& late = AddEnemy();
  late.object.SetWorld({0, View::Top() + .5f});
  hero->UseActiveSkill({});
  Play(1.4f);
  fallen.Die();
  Play(.2f);
  ASSERT_EQ(hits.size(), 1u);
  fallen.Deactive();
  ASSERT_EQ(&AddEnemy(), &fallen);
  late.object.SetWorld(Ahead());
  Play(4.2f);
  EXPECT_EQ(hits.size(), 1u + 4u);
}

TEST_F(HeroKits, GreatSpearsWeakenABossHalfAsMuch) {
  for (const auto& [kind, weakening] : {std::pair{EnemyID::STREET_1_BALANCE, .2f}, {EnemyID::BOSS_M1_BASEBALL, .1f}}) {
    BeginWith(INISTAR);
    hero->target = AddEnemy(kind);
    for (int attack = 1; attack < 6; ++attack) Volley();
    const std::vector<Flying> spears = Volley();
    ASSERT_EQ(spears.size(), 3u);
    for (const Flying& spear : spears)
      EXPECT_FLOAT_EQ(spear.attack.listStatsAdjustmentData.at(0).modifier.value, weakening);
  }
}

TEST_F(HeroKits, EachWingThatStrikesHalvesThePhoenix) {
  BeginWith(MINA, 1);
  HoldFire();
  const auto hold = [this](BaseUnit& enemy, Vec2 fromHer) {
    enemy.object.SetWorld(hero->object.World() + fromHer);
    enemy.PauseAction(true);
    enemy.stats.immuneEffects = 1;  // who is pushed ahead is struck again
  };
  hero->UseActiveSkill(Ahead());
  Play(.55f);
  const float x =
      GameController::Instance()->object.FindBelow<BaseBullet>().at(0)->object.World().x - hero->object.World().x;
  hold(*hero->target, {x, 3});
  hold(AddEnemy(), {x + .8f, 4.5f});
  hold(AddEnemy(), {x, 6});
  Play(.8f);
  ASSERT_EQ(CountHits(DamageType::ACTIVE_SKILL), 3u);
  EXPECT_NEAR(hits[1].damage / hits[0].damage, .5, .001);
  EXPECT_NEAR(hits[2].damage / hits[0].damage, .5, .001);
}

TEST_F(HeroKits, FocusIsLostOnWhoComesBackAsAnother) {
  BeginWith(INISTAR);
  const float calm = hero->stats.attack;
  for (int attack = 0; attack < 3; ++attack) Attack();
  ASSERT_GT(hero->stats.attack, calm);
  BaseUnit& fallen = *hero->target;
  fallen.Die();
  fallen.Deactive();
  ASSERT_EQ(&AddEnemy(), &fallen);
  hero->target = fallen;
  Attack();
  EXPECT_FLOAT_EQ(hero->stats.attack, calm);
}

TEST_F(HeroKits, DarknessFallsAtTheFirstHitOnAWeakCastle) {
  BeginWith(NYX);
  HoldFire();
  BaseCastle& castle = *BaseCastle::Instance();
  castle.isImmortal = false;
  for (const auto& [hpPercent, blasts] : {std::pair{.6f, 0u}, {.5f, 1u}, {.4f, 1u}}) {
    castle.hp = castle.stats.maxHp * hpPercent;
    castle.TakeDamage({{DamageType::NORMAL_ATTACK, 1}, hero->target, castle}, false);
    EXPECT_EQ(CountHits(DamageType::PASSIVE_SKILL), blasts) << hpPercent;
  }
}

TEST_F(HeroKits, ALoneEnemyIsHitByNoShardButByIceThatComesBack) {
  for (const auto& [id, count] :
       {std::pair{IRON_MAN, 20u}, {NYX, 20u}, {VALERIO, 60u}, {JOKER, 60u}, {ICE_ELEMENTAL, 40u}}) {
    BeginWith(id);
    HoldFire();
    hero->target->object.SetWorld(hero->object.World() + Vec2{0, 2});
    hero->target->PauseAction(true);
    for (int attack = 0; attack < 20; ++attack) Attack();
    Play(1.5f);
    EXPECT_EQ(hits.size(), count) << NameOf(id);
  }
}

TEST_F(HeroKits, EachPelletHitsOnlyOnce) {
  BeginWith(JAKE);
  HoldFire();
  for (int more = 0; more < 6; ++more) AddEnemy();
  Attack();
  Play(.6f);
  EXPECT_GE(hits.size(), 1u);
  EXPECT_LE(hits.size(), 5u);
}

TEST_F(HeroKits, LectorGainsAtEveryFiftiethShotAndMoreAtTheThird) {
  BeginWith(LUCIAN);
  const Stats before = hero->stats;
  for (int shot = 1; shot < 150; ++shot) Volley();
  EXPECT_GT(hero->stats.attackPerSecond, before.attackPerSecond);
  EXPECT_FLOAT_EQ(hero->stats.critRate, before.critRate);
  Volley();
  EXPECT_NEAR(hero->stats.critRate, before.critRate + .05f, 1e-4);
  EXPECT_NEAR(hero->stats.critDamage, before.critDamage + .25f, 1e-4);
}

TEST_F(HeroKits, GokuIsFasterOnlyFromHisNinthSecondOn) {
  BeginWith(GOKU, 41);
  Play(8.7f);
  EXPECT_FLOAT_EQ(hero->stats.attackPerSecond, 1.2f);
  Play(.5f);
  EXPECT_FLOAT_EQ(hero->stats.attackPerSecond, 1.56f);
}

TEST_F(HeroKits, WhoComesBackAsAnotherDoesNotBleedOn) {
  BeginWith(YANGFEI);
  HoldFire();
  const Ref<BaseUnit> enemy = hero->target;
  hero->UseActiveSkill({});
  Play(2.6f);
  ASSERT_GT(CountHits(DamageType::BLEED), 0u);
  enemy->Die();
  enemy->Deactive();
  enemy->Active(Ahead());
  hits.clear();
  Play(1.2f);
  for (const ProcessedAttackData& hit : hits) EXPECT_NE(hit.victim.Get(), enemy.Get());
}
}  // namespace
