/*
 * Plays campaign battles from start to result and checks what they pay, save and show. A test
 * usually sets the player's current stage, calls Begin for a stage, lets time pass with Play or
 * FightFor, and compares gold and progress with what it noted before the end. Whether the stage
 * begun is the current one or an earlier one decides the reward, so both numbers matter. Some
 * tests end the battle at once with EndGame, others let the turret fight, and one runs the program
 * a second time to compare two processes.
 */
#include "battle_realtime/controller/mode_campaign.h"

#include <cstdlib>
#include <filesystem>

#include "battle_fixture.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/ids/turrets.h"
#include "core/services/analytics.h"
#include "core/ui/ui_key.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "engine/draw/screen.h"
#include "engine/play/sight.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
class ModeCampaignTest : public BattleTest {
protected:
  void FellEnemies() {
    const Ref<GameController> battle = GameController::Instance();
    for (const Ref<BaseUnit>& enemy : battle->GetEnemies())
      if (!enemy->IsDead()) enemy->TakeDirectDamage(*battle->mode->castle, {.damage = 1e9f});
  }

  // Fells everybody as soon as they are on the field, until the battle ends or the time is up.
  void FightFor(double seconds) {
    for (double time = 0; time < seconds && !GameController::Instance()->mode->isEndMode; time += .5) {
      Play(.5);
      FellEnemies();
    }
  }
  static int Gold() { return ItemUtils::GetQuantityHave(ItemType::GOLD); }
};

TEST_F(ModeCampaignTest, AFlawlessFirstVictoryPaysTheStageAndOpensTheNext) {
  const CampaignStageData& stage = *GameData::staticData.campaign->GetStageData(101);
  BaseMode& mode = Begin(101);
  const int gold = Gold();
  FightFor(200);
  ASSERT_TRUE(mode.isEndMode);
  EXPECT_EQ(mode.stars, 3);
  EXPECT_EQ(Gold() - gold, stage.gold);
  EXPECT_EQ(user.campaign.currentStageId, 102);
  Crash();  // rewards and progress were saved at once
  EXPECT_EQ(Gold() - gold, stage.gold);
  EXPECT_EQ(user.campaign.currentStageId, 102);
}

TEST_F(ModeCampaignTest, AFirstVictoryIsReported) {
  // Names are strung together, so a second report or another event would spoil the comparison as
  // well.
  struct Listener : Analytics {
    std::string reported;
    void ReportEvent(const std::string& name) override { reported += name; }
  };
  SetService<Analytics>(std::make_unique<Listener>());
  Begin(101);
  FightFor(200);
  Play(4);
  EXPECT_EQ(static_cast<Listener&>(Service<Analytics>()).reported, "first_win_101");
  // The service outlives the test while Listener is a local type, so a plain one takes its place
  // again.
  SetService<Analytics>(std::make_unique<Analytics>());
}

TEST_F(ModeCampaignTest, TheFirstTurretAloneWinsTheFirstStageTheSameWayEachTime) {
  std::string battles[2];
  for (std::string& log : battles) {
    // The victory of the first round moves the player on to 102; without this the second round
    // would replay a stage already won.
    user.campaign.currentStageId = 101;
    BaseMode& mode = Begin(101);
    const double start = Time::now;
    // Notes the time of each death, counted from the battle's start because the clock runs on
    // between the two rounds.
    Listen(EventID::EnemyDie, mode, [&] { log += Format("{0} ", Time::now - start); });
    for (int second = 0; second < 120 && !mode.isEndMode; ++second) Play(1);
    EXPECT_EQ(mode.stars, 3);
    EXPECT_EQ(user.campaign.currentStageId, 102);
  }
  EXPECT_EQ(battles[0], battles[1]);
}

TEST_F(ModeCampaignTest, ABattleIsTheSameInEveryProcessWhetherItIsSeenOrNot) {
  // Set in the child process that this test starts below. Parent and child play the same battle,
  // and only the child draws it.
  const bool isSeen = std::getenv("BATTLE_SEEN");
  SaveTeamData team = user.profile.GetLastPlayedTeam();
  for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL}) {
    user.heroes.ReceiveHero(hero, Quality::COMMON, 8);
    // The size is taken before the new entry exists, so each hero lands behind the last one: with
    // n heroes at n, then at n + 1.
    team.heroes[int(team.heroes.size())] = hero;
  }
  user.profile.SaveLastPlayedTeam(team);
  user.campaign.currentStageId = 113;

  Screen screen({.inWindow = false});
  BaseMode& mode = Begin(113);
  const double start = Time::now;
  std::string battle = "battle";
  Listen(EventID::EnemyDie, mode, [&] { battle += Format(" {0}", Time::now - start); });
  for (int second = 0; second < 200 && !mode.isEndMode; ++second) {
    Play(1);
    battle += Format(" {0}", mode.castle->hp);
    if (isSeen) screen.Draw();
  }
  EXPECT_TRUE(mode.isEndMode);
  std::puts(battle.c_str());
  // The child ends here, after printing its log; otherwise it would start a child of its own, and
  // so on.
  if (isSeen) return;

  const std::string program = std::filesystem::read_symlink("/proc/self/exe");
  // Inherited shard settings could make the child leave this single test to another shard and
  // print no battle.
  const std::string run = "env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX -u TESTS BATTLE_SEEN=1 '" + program + "'";
  FILE* other = popen((run + " --gtest_filter=*WhetherItIsSeenOrNot").c_str(), "r");
  std::string output;
  // Takes up to 255 characters at a time until the child closes its end. This comes before pclose,
  // which closes the pipe and would cut off a child that is still printing.
  for (char text[256]; std::fgets(text, sizeof text, other);) output += text;
  EXPECT_EQ(pclose(other), 0);
  EXPECT_NE(output.find(battle + "\n"), std::string::npos) << "in another process: " << output;
}

TEST_F(ModeCampaignTest, EveryStageBeforeTheFirstBossComesToItsEnd) {
  user.turrets.GetData(TurretID::BALISTA)->level = 60;
  for (int stage = 101; stage < 120; ++stage) {
    user.campaign.currentStageId = stage;
    const BaseMode& mode = Begin(stage);
    for (int second = 0; second < 300 && !mode.isEndMode; ++second) Play(1);
    EXPECT_TRUE(mode.isEndMode) << stage;
    EXPECT_TRUE(mode.isWon) << stage;
  }
}

TEST_F(ModeCampaignTest, TheTurretShootsOnlyWhereThePlayerTapsWhileItsAutoFireIsOff) {
  SetFrameParts({.input = TellInput});
  DynamicValue::Instance().isAutoFire = false;
  Begin(104);
  Play(6);
  BaseUnit& enemy = *GameController::Instance()->GetEnemies().at(0);
  EXPECT_EQ(enemy.HpPercent(), 1);
  for (int taps = 0; taps < 3; ++taps) {
    const Vec2 pixel = View::ToPixels(enemy.GetCenterBodyPoint());
    TouchDown(pixel), TouchUp(pixel);
    Play(1);
  }
  EXPECT_LT(enemy.HpPercent(), 1);
}

TEST_F(ModeCampaignTest, EverybodyStandsStillWhileALessonIsReadAndTheCastleMendsItself) {
  TutorialController& tutorials = Object::Create("tutorials").Add<TutorialController>();
  tutorials.object.Keep();
  BaseCastle& castle = *Begin(104).castle;
  Play(4);
  // One text with the y of the enemies on the field. As newcomers and deaths change it too, equal
  // texts also mean that no one was added.
  const auto places = [] {
    std::string text;
    for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies())
      text += Format("{0} ", enemy->object.World().y);
    return text;
  };
  const std::string before = places();
  EXPECT_NE(before, "");
  tutorials.unitsPaused(true);
  castle.AdjustMpPercent(-1);
  Play(9);
  EXPECT_EQ(places(), before);
  EXPECT_GT(castle.mp, 0);
  tutorials.unitsPaused(false);
  Play(1);
  EXPECT_NE(places(), before);
}

TEST_F(ModeCampaignTest, TheLessonAboutTheTurretsSkillDoesNotPointAtOneThatRests) {
  Object::Create("tutorials").Add<TutorialController>().object.Keep();
  for (const TutorialType learned : {TutorialType::CONTROL_TURRET, TutorialType::SWITCH_AUTO_MODE})
    user.profile.SetCompleteTutorial(learned);  // the first try was cut off
  BaseMode& mode = Begin(101);
  int fallen = 0;
  Listen(EventID::EnemyDie, mode, [&fallen] {
    // Taps the skill once, at the fourth death, so that it is already resting when the fight goes
    // on to the sixth.
    if (++fallen != 4) return;
    for (ButtonActiveSkill* button : UIGamePlay::Instance()->object.FindBelow<ButtonActiveSkill>())
      if (button->object.Shown()) button->OnTap({});
  });
  while (fallen < 6 && !mode.isEndMode) FightFor(.5);
  EXPECT_GE(fallen, 6);
  EXPECT_FALSE(TutorialController::IsActivating());
}

// His storm lasts, and its shards are still in the air.
TEST_F(ModeCampaignTest, NothingGoesOnBehindTheResult) {
  BaseMode& mode = BeginWithTeam({HeroID::ICE_ELEMENTAL});
  Play(4);
  BaseEnemy& enemy = BaseEnemy::Spawn(EnemyID::VIKING_44_TANK, mode.object, {.place = {0, 3}, .level = 300});
  enemy.isImmortal = false;
  enemy.PauseAction(true);
  mode.heroes.at(0)->object.Get<BasePlayer>().UseActiveSkill({0, 3});
  Play(1.5);
  mode.EndGame(false);
  Play(1.9);
  EXPECT_LT(enemy.HpPercent(), 1);
  Play(.2);
  ASSERT_TRUE(UIManager::Instance()->IsOpen(UIKey::GAME_RESULT_LOSE));
  // Taken 2.1 seconds after EndGame, with the result open. Three seconds later it must be the
  // same, though the enemy was still losing health before.
  const float hp = enemy.hp;
  Play(3);
  EXPECT_EQ(enemy.hp, hp);
}

TEST_F(ModeCampaignTest, AWonStagePaysAMinuteOfIdleGoldWhateverLedBackToItAndCountsNoMore) {
  // Stage 101 counts as won because the player is at 102. It pays GetIdleGold(1) instead of the
  // stage's gold.
  user.campaign.currentStageId = 102;
  Begin(101);
  const int gold = Gold(), paid = GameData::staticData.campaign->GetStageData(101)->GetIdleGold(1);
  FightFor(200);
  EXPECT_EQ(Gold() - gold, paid);
  EXPECT_EQ(user.campaign.currentStageId, 102);
  Play(6);  // the last coins fly
  EXPECT_EQ(UIGamePlay::Instance()->object.Part("txGoldCollected").Get<Text>().text, std::to_string(paid));
}

TEST_F(ModeCampaignTest, ALostBattleEndsOnceAndComfortsWithGold) {
  user.campaign.currentStageId = 103;
  BaseMode& mode = Begin(103);
  const int gold = Gold();
  std::string ends;
  Listen(EventID::EndGame, mode, [&](bool isWin) { ends += isWin ? "won " : "lost "; });
  Play(12);
  ASSERT_FALSE(GameController::Instance()->GetEnemies().empty());
  mode.castle->TakeDirectDamage(*GameController::Instance()->GetEnemies().back(), {.damage = 1e9f});
  // The castle's fall has already ended the battle, so this victory must neither send a second
  // EndGame event nor open stage 104.
  mode.EndGame(true);
  EXPECT_EQ(ends, "lost ");
  EXPECT_EQ(Gold() - gold, 100);
  EXPECT_EQ(user.campaign.currentStageId, 103);
}

TEST_F(ModeCampaignTest, WhoLosesAStageThatHeHasWonBeforeKeepsATwentiethOfItsGold) {
  user.campaign.currentStageId = 104;
  // Stage 104 is still to be won: 900 is paid in full and 1500 is cut to 1000. Stage 103 is won:
  // 8000 / 20 = 400, while 1500 / 20 = 75 is raised to the least sum, 100.
  for (const auto& [stage, collected, paid] :
       {std::tuple(104, 900, 900), {104, 1500, 1000}, {103, 8000, 400}, {103, 1500, 100}}) {
    BaseMode& mode = Begin(stage);
    GameController::Instance()->goldCollected = float(collected);
    const int gold = Gold();
    mode.EndGame(false);
    EXPECT_EQ(Gold() - gold, paid) << collected << " in stage " << stage;
  }
}

TEST_F(ModeCampaignTest, WhoLosesIsToldWhyHeGetsLessThanTheCounterShowed) {
  user.campaign.currentStageId = 104;
  // What is told is the cut to 1000 in the stage still to be won: 1500 was shown there. In stage
  // 103 nothing is told.
  for (const auto& [stage, collected, isTold] : {std::tuple(104, 900, false), {104, 1500, true}, {103, 1500, false}}) {
    BaseMode& mode = Begin(stage);
    GameController::Instance()->goldCollected = GameController::Instance()->goldDisplay = float(collected);
    mode.EndGame(false);
    Play(3);
    EXPECT_EQ(FindWidget("ui_lose/txWhyLess").shows, isTold) << collected << " in stage " << stage;
  }
}

TEST_F(ModeCampaignTest, ABattleThatHasEndedCannotBePausedAndShowsItsResult) {
  BaseMode& mode = Begin(101);
  mode.Pause();
  Play(5);
  EXPECT_TRUE(GameController::Instance()->GetEnemies().empty());
  mode.Resume();
  mode.EndGame(true);
  mode.Pause();
  Play(3);
  EXPECT_TRUE(UIManager::Instance()->IsOpen(UIKey::GAME_RESULT_WIN));
}

TEST_F(ModeCampaignTest, NobodyIsConsoledAfterAVictory) {
  user.campaign.currentStageId = 106;
  // Defeat comes first, so a flag left over from it would be found after the victory.
  for (const bool isWin : {false, true}) {
    Begin(106).EndGame(isWin);
    Play(3);
    EXPECT_EQ(ThisRun<HomeArrival>().isShowTutorialUpgrade, !isWin);
  }
}

TEST_F(ModeCampaignTest, TheLastBossKeepsAwayWhoHasNotCome) {
  const int id = CampaignUtils::GetStageId(0, GameData::staticData.campaign->GetMapData(0)->numberStages - 1);
  user.campaign.currentStageId = id;
  BaseMode& mode = Begin(id);
  int fallen = 0;
  Listen(EventID::EnemyDie, mode, [&fallen] { ++fallen; });
  FightFor(300);
  EXPECT_TRUE(mode.isEndMode);
  EXPECT_EQ(user.campaign.passedBosses, std::vector<SavedId>{int(EnemyID::BOSS_M1_BASEBALL)});

  int all = 0;
  for (const CampaignSpawnWaveData& wave : GameData::staticData.campaign->GetStageData(id)->waves)
    for (const GroupSpawnData& group : wave.GetAllGroups()) all += group.totalMonsters;
  // Fewer deaths than the waves planned: the battle ended before everyone had come.
  EXPECT_LT(fallen, all);
}
}  // namespace
