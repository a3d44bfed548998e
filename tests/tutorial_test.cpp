#include "startup/tutorial/tutorial.h"

#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/services/analytics.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_profile_data.h"
#include "engine/draw/view.h"
#include "engine/engine.h"
#include "engine/play/sight.h"
#include "engine/ui/costs.h"
#include "home/lobby/first_lessons.h"
#include "player_fixture.h"
#include "progression/castle/castle_upgrade.h"
#include "progression/price.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {

class Lessons : public PlayerTest {
protected:
  using enum TutorialType;

  void SetUp() override {
    PlayerTest::SetUp();
    controller = Object::Create("lessons").Add<TutorialController>();
  }
  Ref<TutorialController> controller;

  static Object& ShowButton(const std::string& screen, const std::string& name, Vec2 at = {}) {
    Object& shown = Object::Create(screen);
    shown.Add<Canvas>();
    Object& button = Object::Create(name, &shown);
    button.Add<Area>().size = {300, 100};
    button.Add<Button>();
    button.position = at;
    return button;
  }

  static void ReadOn() {
    const Sight text = FindWidget("btnNext");
    ASSERT_TRUE(text.shows) << text.problem;
    text.object->Get<Button>().clicked();
  }

  void BeginAtTheWall() {  // with a lesson that points at "AUTO"
    SetFrameParts({.input = TellInput});
    ShowButton("wall", "btAuto");
    ASSERT_TRUE(TutorialController::Begin(SWITCH_AUTO_MODE));
    Play(1);
  }

  static bool IsTaughtAtHome() {
    CheckTutorials(HomeNavigation::NONE);
    const bool isTeaching = TutorialController::IsActivating();
    TutorialController::Forget();
    return isTeaching;
  }

  std::string ShownText() {
    for (const TutorialMessage* message : controller->object.FindBelow<TutorialMessage>())
      if (message->object.Shown()) return message->textMessage->text;
    return "";
  }
};

TEST_F(Lessons, LeadThroughTheirStepsAndAreNeverGivenAgain) {
  struct Listener : Analytics {
    std::string reported;
    void ReportEvent(const std::string& name) override { reported += name + " "; }
  };
  auto made = std::make_unique<Listener>();
  const Listener& analytics = *made;
  SetService<Analytics>(std::move(made));
  std::string battle;
  controller->unitsPaused.Connect(*controller, [&](bool isPaused) { battle += isPaused ? "pause " : "go on "; });
  TutorialType completed = TutorialType::NONE;
  Listen(EventID::CompleteTutorial, *controller, [&](TutorialType type) { completed = type; });

  ShowButton("menuCampaign", "btBattle");  // the last step points at it

  TutorialController::Next();  // none runs yet
  ASSERT_TRUE(TutorialController::Begin(TutorialType::WELCOME));
  ExpectError("Tutorial instance exists, type=WELCOME");
  EXPECT_FALSE(TutorialController::Begin(TutorialType::WELCOME));
  Play(1.1);
  EXPECT_EQ(battle, "");
  Play(0.2);
  EXPECT_EQ(battle, "pause ");
  EXPECT_TRUE(ShownText().starts_with("Welcome")) << ShownText();

  ReadOn();
  TutorialController::Next();  // the second step has not asked for anything yet
  Play(0.3);
  EXPECT_EQ(battle, "pause go on pause ");
  ReadOn();
  Play(0.3);
  EXPECT_TRUE(TutorialController::IsActivating());
  TutorialController::Next();
  EXPECT_EQ(battle, "pause go on pause go on pause go on ");
  EXPECT_FALSE(TutorialController::IsActivating());
  EXPECT_EQ(completed, TutorialType::WELCOME);
  EXPECT_EQ(analytics.reported, "complete_tutorial_1 ");
  Restart();
  EXPECT_FALSE(TutorialController::Begin(TutorialType::WELCOME));
  SetService<Analytics>(nullptr);
}

TEST_F(Lessons, InABattleTakeNoTapBeforeTheySpeak) {
  bool isBattlePaused = false;
  controller->unitsPaused.Connect(*controller, [&](bool isPaused) { isBattlePaused = isPaused; });
  for (const TutorialType lesson : {SWITCH_AUTO_MODE, USE_SKILL_TURRET, USE_DALTON_GRENADE_AND_RECHARGE_MANA}) {
    ASSERT_TRUE(TutorialController::Begin(lesson));
    Frames(3);
    EXPECT_TRUE(isBattlePaused) << NameOf(lesson);
    EXPECT_FALSE(controller->object.Part("bgShield").Shown()) << NameOf(lesson);
    TutorialController::Forget();
    Play(.3);
  }
}

TEST_F(Lessons, SpeakThoughTheirPicturesDontCome) {
  SetFrameParts({.paintAhead = [](const Object*, float) { return false; }});
  ASSERT_TRUE(TutorialController::Begin(WELCOME));
  Play(7);
  EXPECT_TRUE(ShownText().starts_with("Welcome")) << "fingers reach nothing else";
  EXPECT_FALSE(controller->object.Part("bgShield").Shown());
}

TEST_F(Lessons, StayDarkBetweenTwoSteps) {
  const auto isDark = [this] {
    return std::ranges::any_of(controller->object.FindBelow<Area>(), [](const Area* shade) {
      return shade->object.Shown() && shade->size.x >= 720 && shade->tint.a > .5f;
    });
  };
  ASSERT_TRUE(TutorialController::Begin(WELCOME));
  Play(1.3);
  const std::string first = ShownText();
  ReadOn();
  for (int frame = 0; frame < 20; ++frame, Frames(1)) EXPECT_TRUE(isDark()) << frame;
  EXPECT_NE(ShownText(), first);

  TutorialController::StepAside(true);  // the settings are open
  Play(1);
  EXPECT_FALSE(isDark());
  TutorialController::StepAside(false);
  for (int frame = 0; frame < 20; ++frame, Frames(1)) EXPECT_TRUE(isDark()) << frame;

  ReadOn();
  ShowButton("menuCampaign", "btBattle");  // the last step points at it
  Play(1);
  Object& window = Object::Create("window");  // lies over it before the lesson makes room
  window.Add<Canvas>().order = 100;
  window.Add<Area>().size = {720, 1280};
  Frames(2);
  TutorialController::StepAside(true);
  Play(1);
  window.Destroy();
  TutorialController::StepAside(false);
  for (int frame = 0; frame < 20; ++frame, Frames(1)) EXPECT_TRUE(isDark()) << frame;
}

TEST_F(Lessons, LightUpAndDarkenSoftly) {
  const auto darkness = [this] {
    float most = 0;
    for (const Area* shade : controller->object.FindBelow<Area>()) {
      float dark = shade->object.Shown() ? shade->tint.a : 0;
      for (const Object* above = &shade->object; above; above = above->Parent())
        if (const Group* group = above->Find<Group>()) dark *= group->alpha;
      most = std::max(most, dark);
    }
    return most;
  };
  ShowButton("wall", "btAuto", {0, 300});
  ShowButton("skills", "skillButton");
  const auto settlesAt = [&](float wanted) {
    float last = darkness();
    for (int frame = 0; frame < 200; ++frame, Frames(1)) {
      EXPECT_NEAR(darkness(), last, .15) << frame;
      last = darkness();
    }
    EXPECT_NEAR(last, wanted, .01);
  };
  ASSERT_TRUE(TutorialController::Begin(SWITCH_AUTO_MODE));
  settlesAt(.6f);
  TutorialController::Next();
  settlesAt(0);

  ASSERT_TRUE(TutorialController::Begin(USE_DALTON_GRENADE_AND_RECHARGE_MANA));
  settlesAt(0);
  TutorialController::Next();
  Frames(1);
  EXPECT_EQ(FindTappable("skills/skillButton").problem, "") << "the fight goes on";
  settlesAt(.6f);
  TutorialController::Next();  // he lets go of another skill: that is no answer to the text
  Frames(1);
  ReadOn();
  settlesAt(0);
  EXPECT_FALSE(TutorialController::IsActivating());

  ShowButton("footer", "tabChallenge", {0, -300});
  ASSERT_TRUE(TutorialController::Begin(UNLOCK_CHALLENGES));
  settlesAt(.6f);
  Object& window = Object::Create("window");  // lies over what the next step points at, and closes
  window.Add<Canvas>().order = 100;
  window.Add<Area>().size = {720, 1280};
  ReadOn();
  settlesAt(0);
  window.Destroy();
  settlesAt(.6f);
}

// Enemies come from the upper edge, and so does the place that the hand shows.
TEST_F(Lessons, DragToWhereEnemiesStandOnLongScreensToo) {
  ShowButton("skills", "skillButton");
  const auto highest = [&](float height) {
    SetScreen({720, height});
    EXPECT_TRUE(TutorialController::Begin(USE_DALTON_GRENADE_AND_RECHARGE_MANA));
    float y = -height;
    for (int frame = 0; frame < 150; ++frame, Frames(1)) y = std::max(y, controller->object.Part("hand").position.y);
    TutorialController::Forget();
    return y;
  };
  EXPECT_NEAR(highest(1600) - highest(1280), 160, 1);
}

TEST_F(Lessons, HearWhoTapsOnThroughThemAlsoWhereItCosts) {
  SetFrameParts({.input = TellInput});
  Costs::Mark(ShowButton("menuCampaign", "btBattle"));  // the last step points at it
  ASSERT_TRUE(TutorialController::Begin(TutorialType::WELCOME));
  for (int taps = 0; taps < 40; ++taps, Play(.2)) {
    TouchDown(View::pixels * .5f);
    TouchUp(View::pixels * .5f);
  }
  EXPECT_FALSE(TutorialController::IsActivating());
}

TEST_F(Lessons, TellWhoTapsElsewhereWhatToDoFirst) {
  ASSERT_NO_FATAL_FAILURE(BeginAtTheWall());
  const Object& hint = controller->object.Part("hint");
  TouchDown({20, 20});
  TouchUp({20, 20});
  Frames(2);
  EXPECT_FALSE(hint.Shown()) << "he is still at what he did before";
  Object& door = Object::Create("door");
  door.Add<Canvas>().layer = CanvasLayer::OVERLAY;
  door.Get<Canvas>().order = 200000;
  Object& settings = Object::Create("btSettings", &door);
  settings.Add<Area>().size = {100, 100};
  settings.Add<Button>();
  settings.position = {200, 300};
  const Sight seen = FindTappable("btSettings");
  ASSERT_EQ(seen.problem, "");
  TouchDown(seen.pixel);
  TouchUp(seen.pixel);
  Play(1);
  EXPECT_FALSE(hint.Shown()) << "that answers";
  TouchDown({20, 20});
  TouchUp({20, 20});
  Play(5);
  EXPECT_TRUE(hint.Shown()) << "also for who looks up late";
  EXPECT_TRUE(TutorialController::IsActivating());
}

TEST_F(Lessons, TakeATapOnTheHandForOneOnWhatItPointsAt) {
  ASSERT_NO_FATAL_FAILURE(BeginAtTheWall());
  const Vec2 hand = View::pixels * .5f + Vec2{0, 50 + 60} * View::PixelsInUnit();  // below the button
  TouchDown(hand);
  TouchUp(hand);
  Play(1);
  EXPECT_TRUE(TutorialController::IsActivating()) << "he can't have read it yet";
  TouchDown(hand);
  TouchUp(hand);
  Play(.1);
  EXPECT_FALSE(TutorialController::IsActivating());
}

TEST_F(Lessons, LeaveOutWhatHeHasFoundByHimselfAndHideNothingThatExplainsItself) {
  SetFrameParts({.input = TellInput});
  user.campaign.currentStageId = 104;
  user.missions.daily.GetData(MissionType::COLLECT_IDLE_REWARDS)->progress = 1;
  user.missions.daily.GetData(MissionType::BATTLE_CAMPAIGN)->isClaimed = true;
  ASSERT_TRUE(TutorialController::Begin(CLAIM_REWARDS));
  Play(2);
  ReadOn();
  Button& calendar = ShowButton("featuresLeft", "btDaily").Get<Button>();
  Play(1);
  EXPECT_NE(ShownText(), "");
  calendar.clicked();
  Button& gift = ShowButton("ui_login_30_day", "btClaim", {0, -400}).Get<Button>();
  Play(3);
  EXPECT_EQ(ShownText(), "");
  TouchDown({20, 20});
  TouchUp({20, 20});
  Play(1);
  EXPECT_NE(ShownText(), "");
  gift.clicked();
  EXPECT_FALSE(TutorialController::IsActivating());
}

TEST_F(Lessons, EndWhenWhatTheyPointAtAnswersNoFinger) {
  ASSERT_NO_FATAL_FAILURE(BeginAtTheWall());
  Object& deaf = Object::Create("cell", FindWidget("btAuto").object);
  deaf.Add<Area>().size = {300, 100};
  deaf.Add<Button>();
  for (int fingers = 0; fingers < 5; ++fingers, Play(1)) {
    EXPECT_TRUE(TutorialController::IsActivating());
    TouchDown(View::pixels * .5f);
    TouchUp(View::pixels * .5f);
  }
  EXPECT_FALSE(TutorialController::IsActivating());
}

TEST_F(Lessons, EndWhenHeOnlyTapsWhereHeShallDrag) {
  SetFrameParts({.input = TellInput});
  Object& skill = ShowButton("skills", "skillButton");
  skill.Get<Button>().Remove();
  skill.Add<Touchable>();  // it is aimed by a drag, and tells nobody of taps
  const Vec2 button = View::pixels * .5f, enemies = button - Vec2{0, 300};
  for (const Vec2 tapped : {button, enemies}) {
    TutorialController::Forget();
    ASSERT_TRUE(TutorialController::Begin(USE_DALTON_GRENADE_AND_RECHARGE_MANA));
    Play(1);
    int taps = 0;
    for (; TutorialController::IsActivating() && taps < 20; ++taps, Play(1)) {
      TouchDown(tapped);
      TouchUp(tapped);
    }
    EXPECT_GT(taps, 5) << "he may still find out";
    EXPECT_LT(taps, 12);
  }
}

TEST_F(Lessons, GoOnThoughHisFingerSlidesOffWhatTheyPointAt) {
  ASSERT_NO_FATAL_FAILURE(BeginAtTheWall());
  for (int fingers = 0; fingers < 6; ++fingers, Play(1)) {
    TouchDown(View::pixels * .5f);
    TouchMove({20, 20});
    TouchUp({20, 20});
  }
  EXPECT_TRUE(TutorialController::IsActivating());
}

TEST_F(Lessons, TellWhoPressesTheBackKeyWhatToDoFirst) {
  ASSERT_NO_FATAL_FAILURE(BeginAtTheWall());
  PressBack();
  Play(.5);
  EXPECT_TRUE(controller->object.Part("hint").Shown());
}

TEST_F(Lessons, StandWhereTheyHideNoTitle) {
  user.campaign.currentStageId = 102;
  Object& title = Object::Create("title", ShowButton("menuCampaign", "btBattle", {0, -500}).Parent());
  title.Add<Text>().text = "Daily gifts";
  title.Get<Text>().style = "head";
  const auto placeWithTitleAt = [&](float y) {
    title.position = {0, y};
    EXPECT_TRUE(TutorialController::Begin(GET_FIRST_HERO));
    Play(1.5);
    ReadOn();
    Play(1);
    float place = 0;
    for (const Image* image : controller->object.FindBelow<Image>())
      if (image->object.name == "panel" && image->object.Shown())
        place = image->object.ToWorld({}).y * kUnitsInWorldUnit;
    TutorialController::Forget();
    return place;
  };
  const float usual = placeWithTitleAt(600);
  EXPECT_GT(std::abs(placeWithTitleAt(usual) - usual), 105) << "half of its height";
}

TEST_F(Lessons, MakeRoomForWhatTheyPointAtWhenItMoves) {
  SetFrameParts({.input = TellInput});
  Object& target = ShowButton("viewTalents", "btDraw", {0, -500});
  ASSERT_TRUE(TutorialController::Begin(TALENT));
  Play(1.5);
  ReadOn();
  Play(1);
  const Object& message = controller->object.FindBelow<TutorialMessage>().back()->object;
  ASSERT_TRUE(message.Shown());
  target.position.y = message.position.y;
  Play(1);
  EXPECT_TRUE(message.Shown());
  EXPECT_GT(std::abs(message.position.y - target.position.y), 150);
}

TEST_F(Lessons, LeaveALargeCardInSightOnLowScreens) {
  View::pixels = {720, 1062};
  Object& card = ShowButton("viewTalents", "btDraw", {0, 60});
  card.Get<Area>().size = {340, 390};
  ASSERT_TRUE(TutorialController::Begin(TALENT));
  Play(1.5);
  ReadOn();
  Play(1);
  const TutorialMessage& message = *controller->object.FindBelow<TutorialMessage>().back();
  ASSERT_TRUE(message.object.Shown());
  const float away = std::abs(message.object.position.y - card.position.y), height = message.panel->size.y;
  EXPECT_GT(away, (height + 390) / 2);
  EXPECT_LT(std::abs(message.object.position.y) + height / 2, 1062 / 2) << "all of it shows";
}

TEST_F(Lessons, LeaveWhatTheyTalkOfInSightOnLowScreens) {
  SetScreen({720, 1062});
  user.campaign.currentStageId = 102;
  Button& door = ShowButton("menuCampaign", "btBattle", {0, 400}).Get<Button>();
  Object& team = *ShowButton("ui_prepare_battle", "btBattle", {0, -460}).Parent();
  Object& wall = Object::Create("teamSlots", &team);
  wall.Add<Area>().size = {700, 160};
  wall.position = {0, 210};
  Object& cards = Object::Create("heroCards", &team);
  cards.position = {0, -150};
  Object& card = Object::Create("hero_1", &cards);
  card.Add<Area>().size = {700, 400};
  card.Add<Button>();
  Object::Create("highlight", &card).Add<Area>().size = {100, 100};  // he stands on the wall already
  ASSERT_TRUE(TutorialController::Begin(GET_FIRST_HERO));
  Play(1.5);
  ReadOn();
  Play(1);
  door.clicked();
  Play(2);
  const TutorialMessage& message = *controller->object.FindBelow<TutorialMessage>().back();
  ASSERT_TRUE(message.object.Shown());
  EXPECT_GE(std::abs(message.object.position.y - wall.position.y), (message.panel->size.y + 160) / 2);
}

TEST_F(Lessons, GoOnWhereTheyWereWhenThePlayerComesBack) {
  bool isBattlePaused = false;
  controller->unitsPaused.Connect(*controller, [&](bool isPaused) { isBattlePaused = isPaused; });
  ASSERT_TRUE(TutorialController::Begin(TutorialType::WELCOME));
  Play(1.3);
  TutorialController::StepAside(true);
  TutorialController::Next();  // what he confirms elsewhere is no answer to the lesson
  EXPECT_EQ(ShownText(), "");
  TutorialController::StepAside(false);
  Play(.1);
  EXPECT_TRUE(isBattlePaused);
  EXPECT_TRUE(ShownText().starts_with("Welcome")) << ShownText();
  TutorialController::Forget();  // he has taken over another save
  EXPECT_FALSE(isBattlePaused);
  EXPECT_FALSE(TutorialController::IsActivating());
}

TEST_F(Lessons, EndWhenWhatTheyPointAtDoesNotCome) {
  user.campaign.currentStageId = 102;
  ASSERT_TRUE(TutorialController::Begin(TutorialType::GET_FIRST_HERO));
  Play(1.5);
  ReadOn();
  Play(3);
  EXPECT_TRUE(TutorialController::IsActivating());
  Play(2);
  EXPECT_FALSE(TutorialController::IsActivating());
  EXPECT_FALSE(TutorialController::IsCompleted(TutorialType::GET_FIRST_HERO));
  EXPECT_FALSE(TutorialController::Begin(TutorialType::GET_FIRST_HERO)) << "not again before the game is started anew";
}

// Each step begins as the game does after a kill.
TEST_F(Lessons, BringWhatTheyNeedOnce) {
  const struct {
    int stage;
    RewardData needed;
  } cases[]{{103, {ItemType::GOLD, 15'000}},
            {111, {ItemType::KEY_DELUXE_CHEST, 1}},
            {301, RewardData(RewardGemstoneDetail{GemstoneID::TOPAZ_LEVEL_1}, 3)}};
  for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL}) user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
  for (const auto& [stage, needed] : cases) {
    SCOPED_TRACE(stage);
    user.campaign.currentStageId = stage;
    const auto have = [&] { return ItemUtils::GetQuantityHave(needed); };
    EXPECT_TRUE(IsTaughtAtHome());
    Restart();
    EXPECT_EQ(have(), needed.quantity);
    EXPECT_TRUE(IsTaughtAtHome()) << "he was killed in the middle";
    EXPECT_EQ(have(), needed.quantity);

    Price({needed}).Pay("elsewhere");
    Restart();
    EXPECT_FALSE(IsTaughtAtHome()) << "he can't do it now";
    EXPECT_EQ(have(), 0);
    ItemUtils::Receive({needed}, "test");
    EXPECT_TRUE(IsTaughtAtHome());
  }
}

// The castle's level costs far less than they bring.
TEST_F(Lessons, AboutTheSecondHeroComeBackWhileTheCastleCanGrow) {
  for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL}) user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
  user.campaign.currentStageId = 103;
  user.campaign.SetStars(101, 3, false);
  const auto have = [] { return ItemUtils::GetQuantityHave(ItemType::GOLD); };
  ASSERT_TRUE(IsTaughtAtHome());
  for (const int left : {14'000, 300, 100, 0}) {
    SCOPED_TRACE(left);
    Price({{ItemType::GOLD, have() - left}}).Pay("elsewhere");
    Restart();
    EXPECT_EQ(IsTaughtAtHome(), CastleLevelRequirement().WhyNot().empty());
    EXPECT_EQ(have(), left) << "the gift comes once";
  }
  user.castle.LevelUp();
  Restart();
  EXPECT_FALSE(IsTaughtAtHome());
  EXPECT_EQ(have(), 0);
}

TEST_F(Lessons, ThatProgressHasMadePointlessCountAsDone) {
  struct Case {
    int stage;
    std::vector<HeroID> heroes;
    int castleLevel;
    std::vector<TutorialType> open;
  };
  const std::vector<TutorialType> later{TutorialType::LEVEL_UP_HERO_AND_TURRET, TutorialType::SUMMON_AND_EVOLVE_HERO,
                                        TutorialType::UNLOCK_CHALLENGES, TutorialType::GEMSTONE, TutorialType::TALENT};
  const auto And = [&](std::vector<TutorialType> first) {
    first.insert(first.end(), later.begin(), later.end());
    return first;
  };
  for (const Case& it :
       {Case{102,
             {HeroID::DALTON},
             1,
             And({TutorialType::GET_FIRST_HERO, TutorialType::USE_DALTON_GRENADE_AND_RECHARGE_MANA,
                  TutorialType::GET_SECOND_HERO, TutorialType::CLAIM_REWARDS})},
        {103, {HeroID::DALTON, HeroID::PAVEL}, 1, And({TutorialType::GET_SECOND_HERO, TutorialType::CLAIM_REWARDS})},
        {103, {HeroID::DALTON, HeroID::PAVEL}, 2, And({TutorialType::CLAIM_REWARDS})},
        {103, {HeroID::DALTON, HeroID::ALLERIA}, 1, And({TutorialType::CLAIM_REWARDS})},
        {105, {HeroID::DALTON}, 1, later},
        {112, {HeroID::DALTON}, 1, {TutorialType::UNLOCK_CHALLENGES, TutorialType::GEMSTONE, TutorialType::TALENT}},
        {312, {HeroID::DALTON}, 1, {TutorialType::UNLOCK_CHALLENGES}}}) {
    SCOPED_TRACE(it.stage);
    user.Forget();
    user.heroes.acquired.clear();
    for (const HeroID hero : it.heroes) user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
    user.campaign.currentStageId = it.stage;
    user.castle.level = it.castleLevel;

    GameConfig::Instance()->isEnableTutorial = false;
    EXPECT_FALSE(TutorialController::Begin(TutorialType::WELCOME));
    EXPECT_FALSE(TutorialController::IsCompleted(TutorialType::WELCOME));
    GameConfig::Instance()->isEnableTutorial = true;
    EXPECT_FALSE(TutorialController::Begin(TutorialType::WELCOME));
    std::vector<TutorialType> open;
    for (const auto& [type, name] : NamesOf(TutorialType()).All())
      if (type != int(TutorialType::NONE) && !TutorialController::IsCompleted(TutorialType(type)))
        open.push_back(TutorialType(type));
    std::ranges::sort(open);
    std::vector<TutorialType> wanted = it.open;
    std::ranges::sort(wanted);
    EXPECT_EQ(open, wanted);
  }
}
}  // namespace
