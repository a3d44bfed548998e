#include "battle_realtime/hud/ui_game_play.h"

#include "battle_fixture.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/button_skill_castle.h"
#include "battle_realtime/turrets/base_turret.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/ids/enemies.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/ui/tooltips.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_turret_data.h"
#include "engine/ui/places.h"
#include "progression/castle/castle_upgrade.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
class UIGamePlayTest : public BattleTest {
protected:
  UIGamePlayTest() { SetFrameParts({.input = TellInput}); }

  static Object& Part(const char* name) { return UIGamePlay::Instance()->object.Part(name); }
  static std::string TextOf(const char* name) { return Part(name).Get<Text>().text; }
  static std::string ToastText() {
    return UIManager::Instance()->object.Part("toast").Part("textContent").Get<Text>().text;
  }
  static bool IsToastShown() { return UIManager::Instance()->object.Part("toast").Shown(); }
  static bool IsPaused() { return Part("popupPause").Shown() && Time::scale == 0; }

  void PressBackKey() {
    PressBack();
    Play(1);
  }
};

TEST_F(UIGamePlayTest, ShowsWhatIsLeftOfTheCastle) {
  BaseCastle& castle = *Begin(103).castle;
  EXPECT_EQ(TextOf("txModeInfo"), "1-3");
  castle.AdjustHp(-castle.stats.maxHp / 4);
  castle.AdjustMp(-castle.stats.maxMp / 2);
  EXPECT_EQ(TextOf("txRemainingHp"), Format("{0:n0}/{1:n0}", int(castle.hp), int(castle.stats.maxHp)));
  const Bar& hp = Part("hp").Get<Bar>();
  EXPECT_EQ(hp.value, .75f);
  EXPECT_EQ(Part("mp").Get<Bar>().value, .5f);
  const std::string usual = hp.color;
  castle.AdjustHp(-castle.stats.maxHp / 2);
  EXPECT_NE(hp.color, usual) << "he is about to lose";
}

TEST_F(UIGamePlayTest, WhoWaitsForAutoToCastSkillsIsToldOnce) {
  BaseCastle& castle = *Begin(103).castle;
  DynamicValue::Instance().isAutoFire = true;
  Play(1);
  EXPECT_FALSE(IsToastShown());
  castle.AdjustHp(-castle.stats.maxHp * .01f);
  Play(1);
  EXPECT_EQ(ToastText(), "AUTO aims for you now. You cast the skills.");
  Play(5);
  castle.AdjustHp(-castle.stats.maxHp * .1f);
  Play(1);
  EXPECT_FALSE(IsToastShown());

  BaseCastle& next = *Begin(104).castle;  // he saves his skills
  DynamicValue::Instance().isAutoFire = true;
  Play(5);
  next.AdjustHp(-next.stats.maxHp * .1f);
  Play(1);
  EXPECT_FALSE(IsToastShown());
}

TEST_F(UIGamePlayTest, WhoHasCastASkillIsNotToldToCastThem) {
  BaseCastle& castle = *Begin(103).castle;
  DynamicValue::Instance().isAutoFire = true;
  castle.AdjustMp(-castle.stats.maxMp / 4);
  castle.AdjustMp(castle.stats.maxMp / 4);  // he saves it for the next wave
  castle.AdjustHp(-castle.stats.maxHp * .6f);
  Play(1);
  EXPECT_FALSE(IsToastShown());
}

TEST_F(UIGamePlayTest, TheBackKeyPausesAndResumes) {
  Begin(103);
  PressBackKey();
  EXPECT_TRUE(IsPaused());
  PressBackKey();
  EXPECT_FALSE(Part("popupPause").Shown());
  EXPECT_EQ(Time::scale, 1);
}

TEST_F(UIGamePlayTest, LeavingTheAppPausesAlsoWhileTheLastPauseIsClosing) {
  Begin(103);
  PressBackKey();
  PressBack();
  Frames(2);
  LeaveApp();
  ReturnToApp();
  Play(1);
  EXPECT_TRUE(IsPaused());
}

TEST_F(UIGamePlayTest, WhoReplaysOrLeavesFromAPauseFindsTimeRunning) {
  Begin(103);
  PressBackKey();
  ASSERT_TRUE(IsPaused());
  Part("btReplay").Get<Button>().clicked();
  Play(.5);
  EXPECT_EQ(Time::scale, 1);
  ASSERT_TRUE(GameController::Instance()->mode);
  EXPECT_FALSE(Part("popupPause").Shown());

  PressBackKey();
  ASSERT_TRUE(IsPaused());
  Part("btHome").Get<Button>().clicked();
  Play(.5);
  EXPECT_EQ(SceneName(), "Home");
  EXPECT_EQ(Time::scale, 1);
}

// The world boss fights on behind it.
TEST_F(UIGamePlayTest, ThePauseClosesWhenTheBattleEnds) {
  BaseMode& mode = Begin(103);
  PressBackKey();
  ASSERT_TRUE(IsPaused());
  mode.EndGame(false);
  Play(1);
  EXPECT_FALSE(Part("popupPause").Shown());
}

TEST_F(UIGamePlayTest, NothingPausesABattleThatHasEndedOrALesson) {
  Begin(103).EndGame(true);
  PressBackKey();
  EXPECT_FALSE(IsPaused());

  Begin(102);
  EXPECT_FALSE(Part("btPause").Shown());
  PressBackKey();
  EXPECT_FALSE(IsPaused());
  EXPECT_EQ(ToastText(), "You can pause from stage 1-3 on.");
}

TEST_F(UIGamePlayTest, MessagesHideNeitherCountersNorButtons) {
  Begin(103);
  Object& toast = UIManager::Instance()->object.Part("toast");
  const auto isHidden = [&](const Object& widget) {
    UIManager::Instance()->ShowToastMessage("Your MP is full.");
    Play(.5);
    const Box message = RoomOf(toast.Part("ground"), toast), room = RoomOf(widget, toast);
    return message.low.y < room.high.y && message.high.y > room.low.y;
  };
  EXPECT_FALSE(isHidden(Part("btPause")));
  Object& notice = UIManager::Instance()->object.Part("notice");
  UIManager::Instance()->ShowNotice({.content = "Do you want to exit game?"});
  Play(.5);
  for (const char* part : {"textTitle", "btnYes"}) EXPECT_FALSE(isHidden(notice.Part(part))) << part;
}

TEST_F(UIGamePlayTest, AMessageThatNobodyCalledComesFromNoFinger) {
  Begin(103);
  UIManager::Instance()->ShowToastMessage("Your MP is full.");
  const Object& line = UIManager::Instance()->object.Part("toast").Part("line");
  Play(.1);
  const float first = line.position.y;
  Play(.5);
  EXPECT_EQ(line.position.y, first);
}

TEST_F(UIGamePlayTest, DaltonsSkillWaitsForItsLessonOnlyWhenThatWillCome) {
  const auto shownSkills = [&](HeroID hero) {
    user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
    user.profile.lastPlayedTeam.heroes[0] = hero;
    Begin(102);
    return std::ranges::count_if(Part("skills").FindBelow<ButtonActiveSkill>(),
                                 [](const ButtonActiveSkill* button) { return button->object.Shown(); });
  };
  Object::Create("lessons").Add<TutorialController>().object.Keep();
  user.campaign.currentStageId = 102;
  EXPECT_EQ(shownSkills(HeroID::DALTON), 1) << "the turret's";
  EXPECT_EQ(shownSkills(HeroID::PAVEL), 2);
  EXPECT_EQ(shownSkills(HeroID::DALTON), 2) << "who has two heroes needs no such lesson";
}

// Units grow, and ask for more than a castle holds whose magic nobody has upgraded.
TEST_F(UIGamePlayTest, TellsWhyASkillCanNeverBeCast) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::LEGENDARY, 120);
  user.profile.lastPlayedTeam.heroes[0] = HeroID::DALTON;
  const std::vector<SavedId> none, firstSet{100, 101, 102, 103};  // the set gives the castle MP
  for (const auto& [magic, gears] : {std::pair(1, none), {2, none}, {2, firstSet}, {3, none}}) {
    user.castle.mpLevel = magic;
    user.heroes.GetData(HeroID::DALTON)->gears = gears;
    const BaseCastle& castle = *Begin(103).castle;
    Play(4);
    Part("skills").FindBelow<ButtonActiveSkill>().front()->OnTap({});
    Object& toast = UIManager::Instance()->object.Part("toast");
    const bool isTold = toast.Part("textContent").Get<Text>().text.find("costs 107 MP") != std::string::npos;
    EXPECT_EQ(isTold, castle.stats.maxMp < 107) << magic;
    EXPECT_EQ(GetMpOutOfReach(), isTold ? 107 : 0) << "at home he finds the same";
  }
}

class Aiming : public UIGamePlayTest {
protected:
  static inline const Vec2 kLeft = View::pixels * .3f, kRight{View::pixels.x * .7f, View::pixels.y * .3f};

  void BeginWithoutAuto() {
    mode = Begin(103);
    Part("btAuto").Get<Button>().clicked();
    ASSERT_FALSE(DynamicValue::Instance().isAutoFire);
    Play(1);
  }
  float Aim() const { return mode->turret->object.FindBelow<Puppet>().at(0)->aim.value(); }  // to the left is positive
  void Tap(Vec2 place, int finger = 0) {
    TouchDown(place, finger);
    TouchUp(place, finger);
    Play(.1);
  }

  Ref<BaseMode> mode;
};

TEST_F(Aiming, TheTurretShootsWhereTheFieldIsTapped) {
  BeginWithoutAuto();
  const float straight = Aim();
  TouchDown(kLeft);
  Play(.1);
  EXPECT_EQ(Aim(), straight) << "it may become a drag";
  TouchUp(kLeft);
  Play(.1);
  const float aim = Aim();
  EXPECT_GT(aim, straight + 5);

  Play(3);
  const Vec2 wall = View::ToPixels(mode->turret->object.World() + Vec2{2, .3f});
  TouchDown(wall);
  Play(.5);
  TouchUp(wall);
  Play(.5);
  EXPECT_FLOAT_EQ(Aim(), aim) << "nobody shoots at his own wall";
}

TEST_F(Aiming, AFingerThatLiesStillLeadsTheTurretWheneverNothingElseDoes) {
  BeginWithoutAuto();
  TouchDown(kLeft);
  Play(.5);
  const float aim = Aim();
  EXPECT_GT(aim, 5);

  Tap(kRight, 1);
  EXPECT_LT(Aim(), -5);
  Play(2.5);
  EXPECT_FLOAT_EQ(Aim(), aim) << "a tap counts for its moment";

  TouchDown(kRight, 1);
  Play(.5);
  EXPECT_LT(Aim(), -5) << "the latest one leads";
  TouchMove(kRight + Vec2{0, 60}, 1);
  TouchUp(kRight + Vec2{0, 60}, 1);
  Play(.1);
  EXPECT_FLOAT_EQ(Aim(), aim) << "a drag ends at once";

  for (int press = 0; press < 2; ++press) Part("btAuto").Get<Button>().clicked();
  Play(.1);
  EXPECT_FLOAT_EQ(Aim(), aim) << "it has rested for a moment";

  TouchMove(kLeft + Vec2{0, 60});
  const float moved = (Play(.1), Aim());
  EXPECT_NE(moved, aim);
  for (int press = 0; press < 2; ++press) Part("btAuto").Get<Button>().clicked();
  Play(.1);
  EXPECT_EQ(Aim(), moved) << "one that has moved lies still, too";

  PressBackKey();
  ASSERT_TRUE(IsPaused());
  TouchUp(kLeft + Vec2{0, 60});
  PressBackKey();
  EXPECT_FALSE(mode->turret->object.Get<BaseTurret>().IsManualAim()) << "it was lifted meanwhile";
}

TEST_F(Aiming, AFingerThatHasLainHandsTheTurretBackAndASlowTapIsStillOne) {
  BeginWithoutAuto();
  const BaseTurret& turret = mode->turret->object.Get<BaseTurret>();
  for (const double seconds : {.02, .13, .15, .17, .3, .6, 3.}) {
    TouchDown(kLeft);
    Play(seconds);
    TouchUp(kLeft);
    Play(.1);
    EXPECT_EQ(turret.IsManualAim(), seconds < .5) << seconds;
    Play(2);
    EXPECT_FALSE(turret.IsManualAim()) << seconds;
  }
}

TEST_F(Aiming, ASecondFingerLeadsFromWhereItHasMovedOnceTheFirstIsLifted) {
  BeginWithoutAuto();
  TouchDown(kLeft);
  TouchMove(kLeft + Vec2{0, 60});
  TouchDown(kLeft, 1);
  Play(.5);
  TouchMove(kRight, 1);
  Play(.5);
  EXPECT_GT(Aim(), 5) << "the first one leads";
  TouchUp(kLeft + Vec2{0, 60});
  Play(.5);
  EXPECT_LT(Aim(), -5);
}

TEST_F(UIGamePlayTest, InTheFirstStageAHandComesBackToWhoHasShotPastEverybody) {
  DynamicValue::Instance().isAutoFire = false;
  Begin(101);
  const Object& hand = Part("tutorialControl");
  const Vec2 besideTheTurret = View::ToPixels({2, -2.3f});
  Play(3.5);
  EXPECT_FALSE(hand.Shown());
  Play(1);
  EXPECT_TRUE(hand.Shown());
  TouchDown(besideTheTurret);
  Play(6);
  EXPECT_FALSE(hand.Shown());
  TouchUp(besideTheTurret);
  Play(3.5);
  EXPECT_FALSE(hand.Shown());
  Play(1);
  EXPECT_TRUE(hand.Shown());

  Part("btAuto").Get<Button>().clicked();
  Play(9);
  EXPECT_FALSE(hand.Shown());
}

TEST_F(UIGamePlayTest, TheBarOfWhoHasComeEndsItsWayBeforeItGoesOnToTheLatest) {
  Begin(103);
  const Bar& bar = Part("progressSpawn").Get<Bar>();
  UIGamePlay::Instance()->SetProgressSpawn(.4f);
  Play(.5);
  EXPECT_NEAR(bar.value, .2, .02);
  UIGamePlay::Instance()->SetProgressSpawn(.8f);
  UIGamePlay::Instance()->SetProgressSpawn(1);
  Play(.5);
  EXPECT_NEAR(bar.value, .4, .02);
  Play(1.1);
  EXPECT_EQ(bar.value, 1);
}

TEST_F(UIGamePlayTest, HardStagesLookSoOnlyToWhoHasPassedTheFourthMap) {
  const auto color = [this](int reached, bool isHard) {
    user.campaign.currentStageId = reached;
    DynamicValue::Instance().isPlayingCampaignHard = isHard;
    Begin(110);
    return Part("txModeInfo").Get<Text>().color;
  };
  const auto usual = color(401, false);
  EXPECT_EQ(color(400, true), usual);
  EXPECT_NE(color(401, true), usual);
}

TEST_F(UIGamePlayTest, GemsFillTheCastlesMpAFewTimesABattle) {
  BaseCastle& castle = *Begin(103).castle;
  const int gems = ItemUtils::GetQuantityHave(ItemType::GEM);
  int paid = 0;
  for (int time = 0; time < 5; ++time) {
    castle.AdjustMpPercent(-.5f);
    const float before = castle.mp;
    Part("btRecharge").Get<Button>().clicked();
    paid += castle.mp > before;
  }
  EXPECT_EQ(paid, 3);
  EXPECT_EQ(gems - ItemUtils::GetQuantityHave(ItemType::GEM), 3 * castle.GetCostRechargeMp());
}

TEST_F(UIGamePlayTest, ATapOnACastleSkillExplainsItAndTheNextOneEndsThat) {
  user.castle.level = 100;
  Begin(110);
  const Vec2 place = View::ToPixels(WorldBehind(FindShown<ButtonSkillCastleIngame>()->object));
  for (const bool isExplained : {true, false, true}) {
    TouchDown(place);
    Frames(2);
    TouchUp(place);
    Frames(2);
    EXPECT_EQ(FindShown<Tooltips>() != nullptr, isExplained);
  }
  Play(9);
  EXPECT_FALSE(FindShown<Tooltips>()) << "it covers the lane";
}

class BossStage : public UIGamePlayTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(OfACaptainAndOfAGiant, BossStage, testing::Values(110, 120));

TEST_P(BossStage, AnnouncesItsBossOnce) {
  user.turrets.GetData(TurretID::BALISTA)->level = 60;
  BaseMode& mode = Begin(GetParam());
  EXPECT_TRUE(Part("icBoss").Shown());
  int warnings = 0;
  mode.bossComes.Connect(mode, [&] { ++warnings; });
  for (int second = 0; second < 300 && !warnings && !mode.isEndMode; ++second) {
    EXPECT_FALSE(Part("uiWarningBoss").Shown());
    Play(1);
  }
  EXPECT_TRUE(Part("uiWarningBoss").Shown());
  Play(5);
  EXPECT_FALSE(Part("uiWarningBoss").Shown());
  EXPECT_EQ(warnings, 1);
}
TEST_F(UIGamePlayTest, WhatLiesOverTheLanePalesForWhoComesBehindIt) {
  BaseMode& mode = Begin(105);
  DynamicValue::Instance().isPowerUpWatchAds = true;
  const Object& sign = Part("icPowerUp");
  const auto opacity = [&] {
    DrawState state;
    for (const Frame* frame : sign.FindBelow<Frame>())
      if (&frame->object == &sign) frame->Change(state);
    return state.alpha;
  };
  Object& enemy = BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, mode.object, {}).object;
  enemy.SetWorld({});
  Play(.3);
  EXPECT_EQ(opacity(), 1);
  enemy.SetWorld(WorldBehind(sign));
  Play(.3);
  EXPECT_EQ(opacity(), .35f) << "so he sees who comes";
}
}  // namespace
