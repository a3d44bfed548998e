#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "core/ids/heroes.h"
#include "data/modes/dynamic_value.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "heroes_realtime/base/base_hero.h"
#include "lane_fixture.h"

namespace {
constexpr float kHp = 1e5f;

// A hero on the wall, and enemies where a test wants them.
class Heroes : public LaneTest {
protected:
  Heroes() { chance.Seed(3); }
  ~Heroes() override { DynamicValue::Instance().playerTeamData = {}; }

  BaseHero& AddHero(HeroID id, int level = 1, Quality quality = Quality::COMMON, int outfit = 0) {
    BattleHeroData data;
    data.id = id, data.level = level, data.quality = quality, data.outfitId = outfit;
    DynamicValue::Instance().playerTeamData.heroes[0] = data;
    BaseHero& hero =
        Object::Instantiate(ModelInOutfit(Format("models/battle/heroes/{0}", int(id)), outfit)).Get<BaseHero>();
    hero.Init(int(id));
    hero.level = level;
    hero.Active(castle->HeroPosition(1));
    controller->AddUnit(hero);
    return hero;
  }
  // It stands still and lives long.
  BaseEnemy& AddEnemy(Vec2 place, EnemyType type = EnemyType::NORMAL) {
    BaseEnemy& enemy = Spawn(EnemyID::STREET_1_BALANCE, place, type);
    enemy.PauseAction(true);
    enemy.hp = kHp;
    return enemy;
  }
  static float Lost(const BaseUnit& enemy) { return kHp - enemy.hp; }
};

TEST_F(Heroes, AllShootAtWhoIsNearInAnyOutfit) {
  for (const HeroData& data : GameData::staticData.units->heroes)
    for (int outfit = 0; outfit <= int(data.outfits.size()); ++outfit) {
      BaseHero& hero = AddHero(data.id, 1, Quality::COMMON, outfit);
      BaseEnemy& enemy = AddEnemy({0, 1});
      Play(3);
      EXPECT_GT(hero.totalDamageDealt, 0) << data.heroName << " " << outfit;
      EXPECT_GT(Lost(enemy), 0) << data.heroName << " " << outfit;
      enemy.Deactive();
      hero.object.Hide();
    }
}

TEST_F(Heroes, TakeTheNearestEnemyAndStayWithIt) {
  BaseHero& hero = AddHero(HeroID::LILY);
  BaseEnemy& far = AddEnemy({0, 1.5});
  Play(1.5);
  EXPECT_EQ(hero.target, Ref<BaseUnit>(far));
  BaseEnemy& near = AddEnemy({0, 0});
  Play(1.5);
  EXPECT_EQ(hero.target, Ref<BaseUnit>(far));
  far.Die();
  Play(1.5);
  EXPECT_EQ(hero.target, Ref<BaseUnit>(near));
}

TEST_F(Heroes, HoldTheirWeaponsInOneOfFivePoses) {
  BaseHero& hero = AddHero(HeroID::DALTON);
  BaseEnemy& enemy = AddEnemy({0, 1});
  const Puppet& puppet = *hero.object.FindBelow<Puppet>().at(0);
  for (const auto& [angle, elevation] : {std::pair{9.f, 90.f}, {24, 75}, {59, 60}, {74, 45}, {80, 30}})
    for (const bool isLeft : {false, true}) {
      const Vec2 place = hero.GetCenterBodyPoint() + Vec2{0, 3}.Turned(isLeft ? angle : -angle);
      enemy.object.position += place - enemy.GetCenterBodyPoint();
      Play(.1);
      EXPECT_EQ(puppet.aim, elevation - 90) << angle;
      EXPECT_EQ(puppet.mirrored, isLeft) << angle;
    }
}

TEST_F(Heroes, SomeMoveTheirSkillAtAnotherPress) {
  for (const HeroID id : {HeroID::SOPHIA, HeroID::NATRA, HeroID::IRON_MAN, HeroID::DALTON}) {
    BaseHero& hero = AddHero(id);
    hero.Enable(false);  // he only casts
    BaseEnemy &first = AddEnemy({-2, 2}), &second = AddEnemy({2, 2});
    hero.UseActiveSkill(first.GetCenterBodyPoint());
    Play(.2);
    hero.UseActiveSkill(second.GetCenterBodyPoint());
    Play(6);
    const bool isMoved = id != HeroID::DALTON;
    EXPECT_EQ(Lost(first) == 0, isMoved) << NameOf(id);
    EXPECT_EQ(Lost(second) > 0, isMoved) << NameOf(id);
    for (BaseEnemy* enemy : {&first, &second}) enemy->Deactive();
    hero.object.Hide();
  }
}

// ---- kits
TEST_F(Heroes, DaltonsGrenadeHitsWhereItLandsAndStunsWhenHeIsExperienced) {
  for (const int level : {1, 141}) {
    BaseHero& hero = AddHero(HeroID::DALTON, level);
    BaseEnemy &hit = AddEnemy({1, 2}), &spared = AddEnemy({-2.5, 2});
    hero.Enable(false);  // he only throws
    hero.UseActiveSkill({1, 2.5});
    Play(.5);
    EXPECT_EQ(Lost(hit), 0) << "still in the air";
    Play(.5);
    EXPECT_GT(Lost(hit), 3 * hero.stats.DamagePerSecond() * .5f);
    EXPECT_EQ(Lost(spared), 0);
    EXPECT_EQ(hit.ccController->IsStun(), level > 1);
    for (BaseEnemy* enemy : {&hit, &spared}) enemy->Deactive();
    hero.object.Hide();
  }
}

TEST_F(Heroes, DaltonsHeadshotsSpareElitesAndMakeHimFasterForAWhile) {
  BaseHero& hero = AddHero(HeroID::DALTON, 101, Quality::RARE);
  BaseEnemy& elite = AddEnemy({0, 1}, EnemyType::ELITE);
  elite.hp = 1e9f;
  Play(60);
  EXPECT_FALSE(elite.IsDead());
  elite.Deactive();

  const float before = hero.stats.attackPerSecond;
  BaseEnemy& common = AddEnemy({0, 1});
  common.hp = 1e9f;
  for (int second = 0; second < 120 && !common.IsDead(); ++second) Play(1);
  EXPECT_TRUE(common.IsDead());
  EXPECT_GT(hero.stats.attackPerSecond, before);
  Play(6);
  EXPECT_EQ(hero.stats.attackPerSecond, before);
}

TEST_F(Heroes, PavelsFireSlowsOnlyWhoStandsInIt) {
  BaseHero& hero = AddHero(HeroID::PAVEL);
  BaseEnemy &inside = AddEnemy({-2, 2}), &outside = AddEnemy({2, 4.5});
  hero.UseActiveSkill({3, 2.5});
  Play(1.2);
  EXPECT_TRUE(inside.debuffController->IsSlowMovement()) << "the whole width burns";
  EXPECT_FALSE(outside.debuffController->IsSlowMovement());
  const float speed = inside.stats.moveSpeed;
  inside.object.position = {-2, 4.5};
  Play(.1);
  EXPECT_GT(inside.stats.moveSpeed, speed);
  outside.object.position = {2, 2};
  Play(.1);
  EXPECT_EQ(outside.stats.moveSpeed, speed);
  Play(5);
  EXPECT_GT(outside.stats.moveSpeed, speed) << "it has burnt out";
}

TEST_F(Heroes, MareksWallHurtsWhoStandsInItForItsWholeTime) {
  BaseHero& hero = AddHero(HeroID::MAREK);
  hero.Enable(false);
  BaseEnemy& enemy = AddEnemy({-3, 2});
  hero.UseActiveSkill({3, 2.5});
  Play(.5);
  const float once = Lost(enemy);
  EXPECT_GT(once, 0);
  Play(6);
  EXPECT_NEAR(Lost(enemy), 8 * once, .1f * once) << "4 s, each half second";
}

TEST_F(Heroes, BrunsStormFindsEverybodyOnTheField) {
  BaseHero& hero = AddHero(HeroID::BRUN);
  hero.Enable(false);
  const BaseEnemy &one = AddEnemy({-3, 5}), &other = AddEnemy({3, -1});
  hero.UseActiveSkill({});
  Play(8);
  EXPECT_GT(Lost(one), 0);
  EXPECT_NEAR(Lost(one), Lost(other), .01f * Lost(one));
}

TEST_F(Heroes, YurisOrbsHitTwiceAndTheSecondTimeHarder) {
  BaseHero& hero = AddHero(HeroID::YURI);
  hero.Enable(false);
  BaseEnemy& enemy = AddEnemy({castle->HeroPosition(1).x, -1.5f});
  hero.UseActiveSkill(enemy.GetCenterBodyPoint());
  Play(.8);
  const float out = Lost(enemy);
  EXPECT_GT(out, 0);
  Play(1.5);
  EXPECT_NEAR(Lost(enemy), out * (1.5f + 2.5f) / 1.5f, out * .05f);
}

// ---- skills in general
TEST_F(Heroes, ReadTheirSkillsAtTheLevelThatTheyHaveReached) {
  const std::vector<SkillLevels>& skills = GameData::staticData.units->GetHeroData(HeroID::DALTON)->skills;
  EXPECT_EQ(AddHero(HeroID::DALTON, 60).ActiveSkill(), &skills[0].At(1));
  EXPECT_EQ(AddHero(HeroID::DALTON, 61).ActiveSkill(), &skills[0].At(2));

  // passive skills need a grade as well
  EXPECT_EQ(AddHero(HeroID::DALTON, 200, Quality::ELITE).stats.extraDamageToBoss, 0);
  EXPECT_NEAR(AddHero(HeroID::DALTON, 200, Quality::LEGENDARY).stats.extraDamageToBoss, .35f, 1e-5);
}

TEST(Skills, CostMoreAsTheirUnitGrows) {
  BaseActiveSkillData skill;
  const std::pair<int, float> costs[] = {{1, 30}, {19, 30}, {29, 36}, {100, 84}};
  for (const auto& [unitLevel, cost] : costs) EXPECT_EQ(skill.GetMpConsume(unitLevel), cost) << unitLevel;
  skill.mpConsume = 0;
  EXPECT_EQ(skill.GetMpConsume(100), 0);
}

TEST(Skills, OpenByLevelAndGrade) {
  struct {
    int index, unitLevel;
    Quality quality;
    int skillLevel;
  } const cases[] = {{0, 60, Quality::COMMON, 1},    {0, 61, Quality::COMMON, 2}, {1, 200, Quality::UNCOMMON, 0},
                     {1, 40, Quality::MYTHIC, 0},    {1, 100, Quality::RARE, 1},  {2, 181, Quality::ELITE, 0},
                     {2, 181, Quality::LEGENDARY, 3}};
  for (const auto& [index, unitLevel, quality, skillLevel] : cases)
    EXPECT_EQ(SkillUtils::GetSkillLevel(index, unitLevel, quality), skillLevel) << index << " " << unitLevel;
}
}  // namespace
