#include "battle_fixture.h"
#include "battle_realtime/hud/power_up.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/game_config.h"
#include "core/home_arrival.h"
#include "core/ids/enemies.h"
#include "core/ids/game_event.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/world_boss_season.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "engine/ui/input.h"
#include "progression/units/trial.h"
#include "views/cells/cell_reward.h"

namespace {
// The battles in real time beside the campaign's.
class ChallengeModes : public BattleTest {
protected:
  ChallengeModes() {
    user.campaign.currentStageId = 206;
    SetFrameParts({.input = TellInput});
  }
  ~ChallengeModes() override { DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN; }

  BaseMode& BeginMode(GameMode mode) {
    DynamicValue::Instance().curGameMode = mode;
    BaseMode& begun = Begin(206);
    if (!begun.OffersPowerUp()) return begun;
    Play(2);
    FindShown<LPowerUp>()->Close();
    return begun;
  }

  static std::vector<Ref<BaseUnit>> Enemies() { return GameController::Instance()->GetEnemies(); }
  static void Fell(BaseUnit& enemy) {
    if (!enemy.IsDead()) enemy.TakeDirectDamage(*GameController::Instance()->mode->castle, {.damage = 1e9f});
  }
  static void FellAll() {
    for (const Ref<BaseUnit>& enemy : Enemies()) Fell(*enemy);
  }
  static int Paid(const BaseMode& mode, ItemType type) {
    int quantity = 0;
    for (const RewardData& reward : mode.rewards) quantity += reward.type == type ? reward.quantity : 0;
    return quantity;
  }
};

TEST_F(ChallengeModes, GoldFarmingPaysAWholeRunInFullHoweverFewFell) {
  BaseMode& mode = BeginMode(GameMode::FARM_GOLD);
  mode.castle->isImmortal = true;
  Play(4);
  FellAll();
  const int fallen = mode.monsterKilled;
  EXPECT_GT(fallen, 0);
  for (int second = 4; second <= 300; second += 3) {
    Play(3);
    for (const Ref<BaseUnit>& enemy : Enemies()) enemy->Deactive();  // a crowd of hundreds would take long
  }
  ASSERT_TRUE(mode.isEndMode);
  EXPECT_EQ(mode.playedTime, 300);
  EXPECT_EQ(Paid(mode, ItemType::GOLD), CampaignUtils::GetIdleGold(12));
  EXPECT_EQ(Paid(mode, ItemType::EXP), CampaignUtils::GetIdleExp(2));
}

TEST_F(ChallengeModes, GoldFarmingPaysNothingWhenNobodyFell) {
  BaseMode& mode = BeginMode(GameMode::FARM_GOLD);
  Play(2);
  mode.EndGame(false);
  EXPECT_TRUE(mode.rewards.empty());
}

TEST_F(ChallengeModes, ABossHuntIsWonWithItsLastEnemyAndPaysByDifficulty) {
  for (const auto& [isHard, gems] : {std::pair(false, 75), {true, 150}}) {
    DynamicValue::Instance().isBossHard = isHard;
    BaseMode& mode = BeginMode(GameMode::BOSS);
    for (int step = 0; step < 40 && !mode.isEndMode; ++step) {
      Play(.5);
      FellAll();
    }
    EXPECT_TRUE(mode.isEndMode);
    EXPECT_EQ(Paid(mode, ItemType::GEM), gems);
    EXPECT_EQ(Paid(mode, ItemType::BATTLE_PASS_EXP), isHard);
  }
}

TEST_F(ChallengeModes, ALostBossHuntPaysForTheHealthThatWasTaken) {
  BaseMode& early = BeginMode(GameMode::BOSS);
  Play(3);
  early.EndGame(false);
  EXPECT_TRUE(early.rewards.empty());  // its boss never came

  BaseMode& late = BeginMode(GameMode::BOSS);
  Play(7);
  for (const Ref<BaseUnit>& enemy : Enemies())
    if (enemy->object.Get<BaseEnemy>().type == EnemyType::BOSS) enemy->hp = enemy->stats.maxHp / 2;
  late.EndGame(false);
  EXPECT_EQ(Paid(late, ItemType::GEM), 22);  // 75 x 0.6 x 0.5, to the even number
}

TEST_F(ChallengeModes, TheWorldBossNeverFallsAndPaysForTheDamageOfNinetySeconds) {
  user.challenges.worldBossBestScore = 5;
  BaseMode& mode = BeginMode(GameMode::WORLD_BOSS);
  mode.castle->isImmortal = true;
  for (int second = 0; second < 60 && mode.TimeLeft() == 90.f; ++second) Play(1);
  BaseUnit& boss = *Enemies().at(0);
  boss.TakeDirectDamage(*mode.castle, {.damage = 30'000'000});
  EXPECT_FALSE(boss.IsDead());
  Play(92);
  ASSERT_TRUE(mode.isEndMode);
  EXPECT_EQ(mode.playedTime, 90);
  EXPECT_GT(mode.score, 100'000);
  EXPECT_TRUE(mode.isBestScore);
  EXPECT_EQ(user.challenges.worldBossBestScore, mode.score);
  EXPECT_EQ(user.challenges.worldBossTeamData->turret.id, int(TurretID::BALISTA));
  const float rate = mode.score < 20'000'000 ? 3 : 2;
  EXPECT_EQ(Paid(mode, ItemType::GOLD), int(std::nearbyint(float(mode.score) * rate / 1000)));
  EXPECT_GT(Paid(mode, ItemType::GEM), 0);  // from its chests
  const std::int64_t score = mode.score;
  boss.TakeDirectDamage(*mode.castle, {.damage = 1e6f});
  EXPECT_EQ(mode.score, score);
}

TEST_F(ChallengeModes, EachPaysWhatTheRunningEventsArePlayedWith) {
  GoTo(DateTime(2024, 5, 15));
  for (const GameMode played : {GameMode::FARM_GOLD, GameMode::BOSS, GameMode::WORLD_BOSS}) {
    SCOPED_TRACE(NameOf(played));
    const int horns = user.events.GetQuantityHave(ItemType::EVENT_LEGION_WAR_ITEM);
    BaseMode& mode = BeginMode(played);
    for (const GameEvent event : {GameEvent::LEGION_WAR, GameEvent::LUCKY_MACHINE, GameEvent::TREASURE_HUNT_6X6})
      GameConfig::Instance()->SetTimeEventStart(event, DateTime(2024, 5, 15));
    Play(1);
    mode.EndGame(false);
    EXPECT_EQ(user.events.GetQuantityHave(ItemType::EVENT_LEGION_WAR_ITEM) - horns, 1);
    EXPECT_GT(Paid(mode, ItemType::EVENT_SLOT_MACHINE_TICKET), 0);
    EXPECT_GT(Paid(mode, ItemType::EVENT_TREASURE_HUNT_MEDAL), 0);
  }
}

TEST_F(ChallengeModes, ThatAreCountedByTheDayAskWhoLeavesAndShowWhatHeGivesAway) {
  const auto shows = [](const char* part) { return UIGamePlay::Instance()->object.Part(part).Shown(); };
  const auto tap = [this](const char* button) {
    UIGamePlay::Instance()->object.Part(button).Get<Button>().clicked();
    Play(1);
  };
  for (const GameMode played : {GameMode::FARM_GOLD, GameMode::BOSS, GameMode::WORLD_BOSS}) {
    SCOPED_TRACE(NameOf(played));
    BaseMode& mode = BeginMode(played);
    Play(4);
    UIGamePlay::Instance()->Pause();
    tap("btHome");
    EXPECT_TRUE(shows("question"));
    PressBack();
    Play(1);
    EXPECT_FALSE(shows("question"));
    EXPECT_TRUE(shows("popupPause"));

    tap("btHome");
    mode.EndGame(false);  // the world boss fights on behind it
    Play(1);
    EXPECT_FALSE(shows("popupPause"));
  }

  BaseMode& farm = BeginMode(GameMode::FARM_GOLD);
  Play(4);
  FellAll();
  Play(1);
  UIGamePlay::Instance()->Pause();
  tap("btHome");
  const std::vector<CellReward*> lost = UIGamePlay::Instance()->object.Part("lost").FindBelow<CellReward>();
  ASSERT_FALSE(lost.empty());
  EXPECT_EQ(lost[0]->Reward().type, ItemType::GOLD);
  EXPECT_GT(lost[0]->Reward().quantity, 0);
  tap("btStay");

  // When the time pays more than he has seen himself pick up, it says so.
  float& collected = GameController::Instance()->goldCollected;
  const float before = collected;
  for (const auto& [pickedUp, isTold] : {std::pair(1e6f, false), std::pair(1.f, true)}) {
    collected = pickedUp;
    UIGamePlay::Instance()->Pause();
    tap("btHome");
    EXPECT_EQ(shows("txMore"), isTold);
    tap("btStay");
  }
  collected = before;
  EXPECT_FALSE(shows("popupPause"));
  EXPECT_EQ(Time::scale, 1);
  farm.EndGame(false);
  EXPECT_GE(Paid(farm, ItemType::GOLD), lost[0]->Reward().quantity);
}

TEST_F(ChallengeModes, NoteNothingMoreOnceHeLeaves) {
  BaseMode& mode = BeginMode(GameMode::FARM_GOLD);
  Play(4);
  FellAll();
  Play(2.5);
  EXPECT_FALSE(user.challenges.unfinishedRun.rewards.empty());
  mode.BackToHome();
  LoadScene("");  // the battle goes on for a while: for what is left of a frame it always does
  Play(2.5);
  EXPECT_TRUE(user.challenges.unfinishedRun.rewards.empty());
}

TEST_F(ChallengeModes, NobodyLosesATrialAndTheWayBackLeadsToWhatWasTried) {
  TryHero(HeroID::KRATOS, 0);
  Play(2);
  BaseMode& mode = *GameController::Instance()->mode;
  EXPECT_EQ(mode.heroes.at(0)->level, 200);
  Play(10);
  ASSERT_FALSE(Enemies().empty());
  mode.castle->TakeDirectDamage(*Enemies().at(0), {.damage = 1e9f});
  EXPECT_FALSE(mode.isEndMode);
  mode.BackToHome();
  EXPECT_EQ(ThisRun<HomeArrival>().homeNavigation, HomeNavigation::UPGRADE_HEROES);
}

TEST(WorldBossSeason, PaysByRankAndLeague) {
  const WorldBossSeasonData season{{{1, {{ItemType::GEM, 5}}}, {50, {{ItemType::GEM, 3}}}}};
  const auto gems = [&](int rank, int league) {
    const std::vector<RewardData> rewards = season.GetTopReward(rank, league);
    return rewards.empty() ? -1 : rewards[0].quantity;
  };
  EXPECT_EQ(gems(1, 10), 2);  // 1.5, to the even number
  EXPECT_EQ(gems(50, 14), 2);
  EXPECT_EQ(gems(50, 15), 3);
  EXPECT_EQ(gems(51, 15), -1);
  EXPECT_EQ(gems(0, 15), -1);  // not ranked
}
}  // namespace
