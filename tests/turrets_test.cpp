#include "core/ids/turrets.h"

#include "battle_fixture.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/turrets/base_turret.h"
#include "battle_realtime/turrets/tesla_lightning.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/event_dispatcher.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"

namespace {
struct Growth {
  int level;
  Quality quality;
};
constexpr Growth kNew{1, Quality::COMMON}, kGrown{101, Quality::ELITE}, kWhole{181, Quality::LEGENDARY};

class Turrets : public BattleTest {
protected:
  static constexpr TurretID kAll[] = {TurretID::GATLING, TurretID::ICE_BLASTER, TurretID::BALISTA, TurretID::TESLA};

  BaseTurret& BeginWith(TurretID id, Growth growth) {
    user.turrets.acquired.clear();
    user.turrets.ReceiveTurret(id, growth.quality, growth.level);
    SaveTeamData line;
    line.turretId = id;
    user.profile.SaveLastPlayedTeam(line);
    BaseMode& mode = Begin(101);
    mode.castle->isImmortal = true;
    return mode.turret->object.Get<BaseTurret>();
  }

  static BaseEnemy& AddEnemy(Vec2 place, float hp) {
    BaseEnemy& enemy =
        BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, GameController::Instance()->object, {.place = place, .level = 5});
    enemy.AddConstantBuff({StatsModifierType::MAX_HP, hp - enemy.stats.maxHp});
    enemy.hp = enemy.stats.maxHp;
    return enemy;
  }

  // How many it fells in a minute in which one comes every other second.
  int CountKills(TurretID id, Growth growth, float hp, bool isCasting) {
    constexpr int kSeconds = 60, kCooldown = 25;
    BaseTurret& turret = BeginWith(id, growth);
    Listen(EventID::EnemyDie, turret, [this](const Ref<BaseUnit>&) { ++felled; });
    felled = 0;
    Random dice(5);
    for (int second = 0; second < kSeconds; ++second) {
      if (second % 2) AddEnemy({dice.Range(-3, 3), 7}, hp);
      if (isCasting && second % kCooldown == 8) turret.UseActiveSkill(Enemies().at(0)->GetCenterBodyPoint());
      Play(1);
    }
    return felled;
  }

  int felled = 0;  // enemies, since the battle began

  static std::vector<Ref<BaseUnit>> Enemies() { return GameController::Instance()->GetEnemies(); }
  static bool IsFrozen(const BaseUnit& unit) { return unit.ccController->IsFreeze(); }
  static float Lost(const BaseUnit& unit) { return unit.stats.maxHp - unit.hp; }
};

TEST_F(Turrets, AreEachWorthHaving) {
  for (const auto& [growth, hp] : {std::pair{kNew, 70.f}, std::pair{kGrown, 185000.f}, std::pair{kWhole, 1700000.f}}) {
    std::vector<int> kills;
    for (const TurretID id : kAll)
      kills.push_back(CountKills(id, growth, hp, false) + CountKills(id, growth, hp, true));
    const auto [worst, best] = std::minmax_element(kills.begin(), kills.end());
    EXPECT_LT(*best, *worst * 1.6f) << "at level " << growth.level << ": " << testing::PrintToString(kills);
  }
}

TEST_F(Turrets, OnlyTheSkillTurnsTheGatlingDuringItsMassFire) {
  BaseTurret& gatling = BeginWith(TurretID::GATLING, kNew);
  const BaseEnemy &aimedAt = AddEnemy({-2, 3}, 1e6f), &behind = AddEnemy({-2.2f, 5}, 1e6f),
                  &aside = AddEnemy({2, 2}, 1e6f);
  gatling.UseActiveSkill(aimedAt.GetCenterBodyPoint());
  gatling.ManualAim(aside.GetCenterBodyPoint(), TurretAim::DRAG);
  Play(2.8f);
  EXPECT_GT(Lost(aimedAt), 0);
  EXPECT_GT(Lost(behind), 0) << "its bullets go through all";
  EXPECT_EQ(Lost(aside), 0);
  Play(3);
  EXPECT_GT(Lost(aside), 0) << "then it looks for the nearest one";
}

TEST_F(Turrets, TheBlizzardFreezesAllOnTheField) {
  BaseTurret& blaster = BeginWith(TurretID::ICE_BLASTER, kNew);
  const BaseEnemy &near = AddEnemy({-2, 1}, 1e6f), &far = AddEnemy({2, 4}, 1e6f), &coming = AddEnemy({0, 8}, 1e6f);
  blaster.UseActiveSkill({});
  Play(1.2f);
  EXPECT_TRUE(IsFrozen(near) && IsFrozen(far));
  EXPECT_FALSE(IsFrozen(coming));
}

// Or what it does to the frozen would be of use to its blizzard only.
TEST_F(Turrets, WhomTheIceBlasterFreezesIsStillFrozenAtItsNextShot) {
  constexpr int kLuck = 36527;  // the first numbers that this seed gives are below a tenth
  BaseTurret& blaster = BeginWith(TurretID::ICE_BLASTER, kWhole);
  AddEnemy({0, 2}, 1e9f);
  int shots = 0, atFrozen = 0;
  Listen(EventID::EnemyTakeDamage, blaster, [&](const ProcessedAttackData& hit) {
    if (hit.type != DamageType::NORMAL_ATTACK) return;
    ++shots;
    atFrozen += IsFrozen(*hit.victim);
  });
  for (int frame = 0; frame < 600; ++frame) {
    chance.Seed(kLuck);
    Frames(1);
  }
  EXPECT_GE(shots, 8);
  EXPECT_EQ(atFrozen, shots - 1);
}

TEST_F(Turrets, LightningReachesAsFarAsTheOthersShoot) {
  BeginWith(TurretID::TESLA, kNew);
  const BaseEnemy& far = AddEnemy({0, 4.8f}, 1e6f);
  Play(1.3f);
  EXPECT_GT(Lost(far), 0);
}

TEST_F(Turrets, LightningIsNeitherSeenNorHeardInAPause) {
  const BaseTurret& tesla = BeginWith(TurretID::TESLA, kNew);
  AddEnemy({0, 2}, 1e6f);
  Play(1);
  EXPECT_TRUE(tesla.object.Part("beam").Shown());
  GameController::Instance()->mode->Pause();
  Frames(2);
  EXPECT_FALSE(tesla.object.Part("beam").Shown());
  GameController::Instance()->mode->Resume();
  Frames(2);
  EXPECT_TRUE(tesla.object.Part("beam").Shown());
}

TEST_F(Turrets, LightningLeapsToTheNearestOthers) {
  BeginWith(TurretID::TESLA, kNew);
  const BaseEnemy &first = AddEnemy({0, 0}, 1e6f), &next = AddEnemy({1.2f, 0.2f}, 1e6f),
                  &third = AddEnemy({-1.6f, 0.4f}, 1e6f);
  Play(3);
  EXPECT_GT(Lost(first), Lost(next));
  EXPECT_GT(Lost(next), 0);
  EXPECT_EQ(Lost(third), 0) << "it has learned to leap once";
}

TEST_F(Turrets, LightningLeapsFurtherOnceItHasLearnedTo) {
  for (const auto& [level, isReached] : {std::pair{101, false}, {161, true}}) {
    BeginWith(TurretID::TESLA, {level, Quality::LEGENDARY});
    AddEnemy({0, 0}, 1e9f).PauseAction(true);
    BaseEnemy& far = AddEnemy({2.6f, 0}, 1e9f);
    far.PauseAction(true);
    Play(2);
    EXPECT_EQ(Lost(far) > 0, isReached) << "at level " << level;
  }
}

TEST_F(Turrets, LightningHoldsWhomItHadWhenNobodyElseIsNear) {
  BeginWith(TurretID::TESLA, kNew);
  AddEnemy({0, 0}, 1e6f).PauseAction(true);
  BaseEnemy& next = AddEnemy({1.2f, 0.2f}, 1e6f);
  next.PauseAction(true);
  Play(3);
  next.object.position += Vec2{2, 1};
  const float before = Lost(next);
  EXPECT_GT(before, 0);
  Play(3);
  EXPECT_GT(Lost(next), before);
}
}  // namespace

TEST(Lightning, IsHalvedInEachGenerationAndStaysNearItsWay) {
  EXPECT_EQ(GenerateLightningBolt({}, {0, 10}, 0, .15f).size(), 2u);
  const std::vector<Vec2> bolt = GenerateLightningBolt({}, {0, 10}, 6, .15f);
  ASSERT_EQ(bolt.size(), 65u);
  EXPECT_FLOAT_EQ(bolt.back().y, 10);
  EXPECT_FLOAT_EQ(bolt[32].y, 5);
  EXPECT_LE(std::abs(bolt[32].x), 1.5f);
  for (std::size_t i = 1; i < bolt.size(); ++i) EXPECT_LT((bolt[i] - bolt[i - 1]).Length(), 1);
}
