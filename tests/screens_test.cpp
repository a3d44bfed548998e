/*
 * Drives one UIManager through opening, stacking, pooling and closing screens, and through the
 * popups that it shares out: notices, waits, rewards and tooltips. SetUp makes the manager and
 * keeps it over scene changes; the tests then ask for something, let frames or seconds pass and
 * look at which objects are shown. That passing of time matters, since a new screen comes some
 * frames after it was asked for, and one with a moving panel needs kClosing to go.
 */
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/countdown.h"
#include "engine/base/device_clock.h"
#include "engine/ui/costs.h"
#include "engine/ui/input.h"
#include "engine/ui/places.h"
#include "engine_fixture.h"
#include "startup/net/behind_wait.h"

namespace {
constexpr float kClosing = .35f;  // a little more than the animation takes
constexpr char kLetter[] = "example_letter", kGift[] = "example_gift";
constexpr char kWin[] = "ui_win";  // has no panel that moves, so it closes at once

class Screens : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    SetFrameParts({.input = TellInput});
    manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
    manager->object.Keep();
  }

  void Open(const std::string& key, UIOptions options = {}) {
    OpenUI(key, options);
    Frames(3);
  }
  // Passes over hidden roots, so a pooled screen that has closed is not found. The Ref is then
  // empty, and must be tested before it is followed where the screen may be gone.
  Ref<BaseUI> Find(const std::string& key) {
    for (Object* root : RootObjects())
      if (root->name == key && root->Shown()) return root->Find<BaseUI>();
    return {};
  }
  std::string Shown() {  // as they lie on each other, the topmost last
    // Sorted by layer first and by order within it. Of two screens with the same pair, neither
    // would surely be on top, so the second one fails the check.
    std::map<std::pair<CanvasLayer, int>, std::string> byOrder;
    for (Object* root : RootObjects())
      if (root->Shown() && root->Find<BaseUI>()) {
        const Canvas& canvas = root->Get<Canvas>();
        EXPECT_TRUE(byOrder.try_emplace({canvas.layer, canvas.order}, root->name).second) << "two of one order";
      }
    std::string names;
    for (const auto& [order, name] : byOrder) names += (names.empty() ? "" : " ") + name;
    return names;
  }
  void Back() {
    manager->Back();
    Play(kClosing);
  }

  Ref<UIManager> manager;
};

TEST_F(Screens, ComeInTheOrderInWhichTheyWereAskedForAndOnlyOnce) {
  std::string opened;
  // The letter is asked for twice: its callback runs both times, but it shows once, raised above
  // the gift. The gift's callback throws after it has written its name, and neither its own screen
  // nor the later ones may suffer from that.
  for (const char* key : {kLetter, kGift, kLetter, kWin})
    OpenUI<BaseUI>(key, [&, key](BaseUI& screen) {
      EXPECT_TRUE(screen.object.Shown());
      opened += key + std::string(" ");
      if (key == std::string(kGift)) throw std::runtime_error("no gift today");
    });
  ExpectError("no gift today");
  EXPECT_EQ(opened, "");
  Frames(10);
  EXPECT_EQ(opened, "example_letter example_gift example_letter ui_win ");
  EXPECT_EQ(Shown(), "example_gift example_letter ui_win");
  for (const char* left : {"example_gift example_letter", "example_gift", ""}) {
    EXPECT_TRUE(manager->CanBack());
    Back();
    EXPECT_EQ(Shown(), left);
  }
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, OneWithoutALayoutOpensNothingAndSaysSoOnce) {
  ExpectError("UI Address not found: ui/ui_nowhere");
  Open("ui_nowhere");
  Open("ui_nowhere");
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, CloseBelowTheTop) {
  for (const char* key : {kLetter, kGift}) Open(key);
  Find(kLetter)->Close();
  // Opened while the letter below is still closing, so the end of that closing must take away the
  // letter and not the screen that is now on top.
  Open(kWin);
  Play(kClosing);
  EXPECT_EQ(Shown(), "example_gift ui_win");
  Back();
  Open(kLetter);
  EXPECT_EQ(Shown(), "example_gift example_letter");
  Back();
  Back();
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, BeginAnewBelowWhatHasComeUpAboveThem) {
  for (const char* key : {kLetter, kGift}) Open(key);
  const Ref<BaseUI> old = Find(kLetter);
  // The old object ends and a new one takes its place below the gift, although it was made later.
  // The Backs that follow must meet the screens in that same order.
  manager->Renew(*old);
  Frames(2);
  EXPECT_FALSE(old);
  Open(kWin);
  for (const char* shown : {"example_letter example_gift ui_win", "example_letter example_gift", "example_letter"}) {
    EXPECT_EQ(Shown(), shown);
    Back();
  }
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, WaitForTheirNextOpeningWhenTheyArePooled) {
  Open(kLetter, {.isPoolingWhenClose = true});
  const Ref<BaseUI> letter = Find(kLetter);
  letter->Close();
  Play(.1);
  letter->Close();  // does nothing while it closes, nor later
  Play(kClosing);
  letter->Close();
  // A closed screen that is pooled lives on hidden. The steps below follow this Ref, so the test
  // stops here if it is empty.
  ASSERT_TRUE(letter);
  EXPECT_FALSE(manager->CanBack());

  // No frame runs between this call and the look at the result: a pooled screen is there at once,
  // and as the same object.
  OpenUI(kLetter, {.isPoolingWhenClose = true});
  EXPECT_EQ(Find(kLetter), letter);
  letter->Close();
  Play(.1);
  // Stops the closing halfway, so the fade must be undone and alpha be 1 again. This time pooling
  // is not asked for, so the next Back destroys the object.
  OpenUI(kLetter);  // while it closes
  Play(kClosing);
  EXPECT_EQ(Find(kLetter), letter);
  EXPECT_FLOAT_EQ(letter->object.Get<Group>().alpha, 1);
  Back();
  EXPECT_FALSE(letter);
}

TEST_F(Screens, OneThatClosesWhenItsTurnComesOpensAnew) {
  Open(kLetter);
  OpenUI(kGift);
  OpenUI(kLetter);
  // The letter still shows when it is asked for again, but is closing when its turn comes after
  // the gift. It must not be lost: it opens once more, above the gift.
  Find(kLetter)->Close();
  Play(kClosing);
  EXPECT_EQ(Shown(), "example_gift example_letter");
  // Destroyed without Close, behind the manager's back. The next Back must pass over it and reach
  // the gift.
  Find(kLetter)->object.Destroy();
  Back();
  EXPECT_EQ(Shown(), "");
}

TEST_F(Screens, ThatWaitForTheirNextOpeningEndWithTheDayAndTheLanguage) {
  LoadScene("examples/Screens");
  Frames(2);
  for (const Event<> news : {EventID::NewDay, EventID::ChangeLanguage}) {
    Open(kWin, {.isPoolingWhenClose = true});
    const Ref<BaseUI> kept = Find(kWin);
    kept->Close();
    Frames(1);
    // Shows that the screen outlived its closing, so that its end afterwards is due to the event.
    ASSERT_TRUE(kept);
    PostEvent(news);
    Frames(1);
    EXPECT_FALSE(kept) << news.name;
  }
}

TEST_F(Screens, AnAnswerFindsOnlyWhoStillWaitsWhereHeAsked) {
  std::string told;
  const auto ask = [&told]() -> std::function<void(bool)> {
    return BehindWait([&told](bool isSuccess) { told += isSuccess ? "yes " : "no "; });
  };
  // Each question gets one answer. The first is answered in time, "yes". The second runs out of
  // time, "no", and its late answer adds nothing. The third was asked in a scene that has gone
  // since, so even a true comes out as "no".
  ask()(true);
  const auto late = ask();
  Play(PopupWaiting::kUnseen + PopupWaiting::kTimeOut + 1);
  EXPECT_EQ(told, "yes no ");
  late(true);
  const auto elsewhere = ask();
  LoadScene("examples/Screens");
  Play(.1);
  elsewhere(true);
  EXPECT_EQ(told, "yes no no ");
}

TEST_F(Screens, EndWithTheirScene) {
  Open(kWin, {.isPoolingWhenClose = true});
  const Ref<BaseUI> kept = Find(kWin);
  kept->Close();
  Open(kLetter);
  Open(kGift);
  // At the load there is now a pooled screen, an open one, one halfway through its closing and a
  // reward popup. None of them may leave anything for Back to close.
  Find(kGift)->Close();
  manager->ShowRewards(1, [](Object&, int) {});  // the store may answer as a battle begins
  LoadScene("examples/Screens");
  Play(kClosing);
  EXPECT_FALSE(manager->CanBack());
  EXPECT_FALSE(kept) << "it would hear no events any more";
  Open(kWin);
  EXPECT_EQ(Shown(), "ui_win");
}

TEST_F(Screens, OverlaysLieAboveTheOthersAndTakeTheBackKey) {
  Open(kLetter, {.isOverlay = true});
  Open(kGift);
  EXPECT_EQ(Shown(), "example_gift example_letter");
  // Back is meant for the screen opened last, the gift, which lies under the overlay though it
  // came later. So nothing closes until the overlay has gone.
  Back();  // the top is covered
  EXPECT_EQ(Shown(), "example_gift example_letter");
  Find(kLetter)->Close();
  Play(kClosing);
  Back();
  EXPECT_EQ(Shown(), "");
}

TEST_F(Screens, TheBackKeyDoesNothingWhileFingersReachNothing) {
  Open(kLetter);
  int blackouts = 0;
  manager->FadeToLoadScene("examples/Screens", [&] {
    ++blackouts;
    EXPECT_EQ(Shown(), "example_letter");
  });
  // Asked for while the first fade runs, so it is dropped: its callback never counts, blackouts
  // stays 1 and the first scene is the one that loads.
  manager->FadeToLoadScene("Home", [&] { ++blackouts; });
  Frames(2);
  EXPECT_FALSE(manager->CanBack()) << "the scene takes the key";
  manager->Back();
  EXPECT_FALSE(Find(kLetter)->IsClosing());
  Play(2);
  EXPECT_EQ(blackouts, 1);
  EXPECT_EQ(SceneName(), "examples/Screens");
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, WhatLiesBehindASceneThatBeginsWithAScreenStaysDark) {
  const Visual& night = manager->object.Part("imgFade").Get<Visual>();
  // The screen is asked for only at the end of the frame in which the scene has loaded, and then
  // takes frames to come. All that while imgFade must stay opaque, or the bare scene would flash
  // up.
  SceneLoaded().Connect(*manager, [this] { manager->AtEndOfFrame([] { OpenUI(kLetter); }); });
  manager->FadeToLoadScene("examples/Screens");
  Frames(2);
  for (int frame = 0; frame < 60 && Shown().empty(); ++frame) {
    if (SceneName() == "examples/Screens") EXPECT_EQ(night.tint.a, 1) << frame;
    Frames(1);
  }
  EXPECT_EQ(Shown(), "example_letter");
}

TEST_F(Screens, TheShieldGoesOffByItself) {
  const auto isOn = [&] { return manager->object.Part("shieldUI").Shown(); };
  manager->ActiveShield(true);
  Play(1);
  manager->ActiveShield(false);
  EXPECT_FALSE(isOn());
  Play(8.5);
  // Comes 9.5 s after the first call and does not start the time anew: .6 s later, at 10.1 s, the
  // shield is off.
  manager->ActiveShield(true);
  EXPECT_TRUE(isOn());
  Play(.6);  // 10 s after the first time
  EXPECT_FALSE(isOn());
}

class SharedPopups : public Screens {
protected:
  bool Shows(const std::string& part) { return manager->object.Part(part).Shown(); }
  // Fires the button's signal directly, without a touch, so it works even where fingers are kept
  // off.
  void Tap(const std::string& part) { manager->object.Part(part).Get<Button>().clicked(); }
};

TEST_F(SharedPopups, ANoticeMayLeadToTheNextOne) {
  std::string answers;
  manager->ShowNotice({.content = "Sure?", .type = PopupNoticeType::YesNo, .yes = [&] {
                         answers += "yes ";
                         // Shown from within the answer to the first notice, whose closing must
                         // not take this one along. It is not backable, so the Back below leaves
                         // it standing.
                         manager->ShowNotice(
                             {.content = "Really?", .isBackable = false, .yes = [&] { answers += "really"; }});
                       }});
  EXPECT_TRUE(Shows("btnNo"));
  EXPECT_FALSE(Shows("btClose"));
  Tap("btnYes");
  Play(kClosing);
  EXPECT_TRUE(Shows("btnYes"));
  EXPECT_FALSE(Shows("btnNo"));
  Back();
  EXPECT_TRUE(Shows("notice"));
  Tap("btnYes");
  Play(kClosing);
  EXPECT_EQ(answers, "yes really");
  EXPECT_FALSE(Shows("notice"));
}

TEST_F(SharedPopups, ATapThatComesWithANoticeDoesNotAnswerIt) {
  int answers = 0;
  manager->ShowNotice({.content = "Sell it?", .type = PopupNoticeType::YesNo, .yes = [&] { ++answers; }});
  TouchDown({360, 900});  // the second of two quick taps: the panel has only begun to grow
  TouchUp({360, 900});
  Play(1);
  EXPECT_EQ(answers, 0);
  EXPECT_TRUE(Shows("notice"));
}

// He may take his tap for lost and touch something else, where a button has just come up.
TEST_F(Screens, ThatComeLateKeepOffTheFingerThatWasOnItsWay) {
  // A screen painted within .2 s takes touches as soon as it shows; one that took 1 s still blocks
  // them two frames later, and lets them through half a second after that.
  for (const auto& [painting, isLate] : {std::pair(.2, false), {1., true}}) {
    const double ready = Time::real + painting;
    SetFrameParts({.input = TellInput, .paintAhead = [=](const Object*, float) { return Time::real >= ready; }});
    manager->LoadUI(kLetter, {});
    while (Time::real < ready) Frames(1);
    Frames(2);
    EXPECT_EQ(manager->IsBlocked(), isLate) << painting;
    Play(.5);
    EXPECT_FALSE(manager->IsBlocked());
    Back();
  }
}

TEST_F(Screens, KeepAWaitThatTheyBeginAsTheyOpen) {
  manager->LoadUI(kLetter, {.isBackable = true}, [this](BaseUI&) { manager->ShowWaiting(true); });
  Play(1);
  EXPECT_TRUE(manager->object.Part("waiting").Shown());
}

TEST_F(Screens, KeepFingersOffUntilTheyArePaintedThoughAnAnswerHasCome) {
  const double ready = Time::real + .4;
  SetFrameParts({.input = TellInput, .paintAhead = [=](const Object*, float) { return Time::real >= ready; }});
  manager->LoadUI(kLetter, {.isBackable = true}, [this](BaseUI&) { manager->ShowWaiting(true); });
  Play(.1);
  // The answer is there after .1 s but the painting takes .4 s, so the wait has to stay until both
  // are done.
  manager->ShowWaiting(false);
  EXPECT_TRUE(manager->object.Part("waiting").Shown());
  Play(.5);
  EXPECT_FALSE(manager->object.Part("waiting").Shown());
}

TEST_F(Screens, EndNoWaitThatBeganBeforeThem) {
  manager->ShowWaiting(true);
  // The load has a wait of its own; when that ends, the one begun before it must go on.
  manager->LoadUI(kLetter, {});
  Play(1);
  EXPECT_TRUE(manager->object.Part("waiting").Shown());
}

TEST_F(SharedPopups, ACountdownIsRightWheneverItShows) {
  const DateTime now(2024, 5, 15);
  SetDeviceClock(now);
  Object& label = Object::Create("label");
  label.Hide();
  Text& text = label.Add<Text>();
  int ended = 0;
  Countdown::Until(text, now + TimeSpan::OfHours(2), GetFormattedTimerShort, [&] { ++ended; });
  // One of the two hours passes while the label is hidden. Showing it must set the text at once,
  // as no frame runs before the check.
  SetDeviceClock(now + TimeSpan::OfHours(1));
  label.Show();
  EXPECT_EQ(text.text, "01:00:00");
  // An hour past the end: the text stops at zero instead of going below it, and the callback runs
  // once.
  SetDeviceClock(now + TimeSpan::OfHours(3));
  Play(1);
  EXPECT_EQ(text.text, "00:00:00");
  EXPECT_EQ(ended, 1);
  UseRealDeviceClock();
}

TEST_F(SharedPopups, OnlyALongWaitIsSeenAndItEnds) {
  Object& panel = manager->object.Part("waiting").Part("panel");
  manager->ShowWaiting(true);
  Play(1.4);
  // The panel is still unseen 2.8 s after the first call, and comes between 1.4 and 1.6 s after
  // this one. The whole wait ends between 21.4 and 21.6 s after it.
  manager->ShowWaiting(true);
  Play(1.4);
  EXPECT_FALSE(panel.Shown());
  EXPECT_TRUE(Shows("waiting"));  // and keeps fingers away
  Play(.2);
  EXPECT_TRUE(panel.Shown());
  Play(19.8);
  EXPECT_TRUE(panel.Shown());
  Play(.2);
  EXPECT_FALSE(Shows("waiting"));
}

TEST_F(SharedPopups, RewardsComeOneByOneAndCanThenBeClosed) {
  struct Case {
    int count;
    float closable;  // seconds
    bool scrolls;
  };
  // The popup can be closed after a tenth of a second for each cell, .6 s for 6 and .7 s for 7,
  // but 40 cells take 3 s and not 4. Six cells fit without scrolling, seven don't.
  for (const Case& each : {Case{6, .6f, false}, Case{7, .7f, true}, Case{40, 3, true}}) {
    SCOPED_TRACE(each.count);
    int loaded = 0;
    manager->ShowRewards(each.count, [&](Object& cell, int index) {
      EXPECT_TRUE(cell.Shown());
      EXPECT_EQ(index, loaded++);
    });
    EXPECT_EQ(manager->object.Part("groupCell").Get<Scroll>().canScroll, each.scrolls);
    const Button& background = manager->object.Part("reward").Part("btnBackground").Get<Button>();
    Play(each.closable - .05);
    EXPECT_FALSE(background.Interactable());
    Play(1.2);
    EXPECT_TRUE(background.Interactable());
    const Vec2 besideCells = each.count < 10 ? Vec2(360, 646) : Vec2(360, 1000);  // in the middle, if they leave room
    TouchDown(besideCells);
    TouchUp(besideCells);
    Play(.4);
    EXPECT_FALSE(Shows("reward"));
  }
}

// The store may confirm two purchases at once.
TEST_F(SharedPopups, RewardsThatComeWhileOthersShowJoinThem) {
  std::string shown;
  const auto open = [&](const std::string& names) {
    // Also forgets what came before the second call, so "abcde" means that the first three cells
    // are filled again after it, through their own callback and with their own indices.
    shown.clear();
    manager->ShowRewards(int(names.size()), [&, names](Object&, int index) { shown += names[std::size_t(index)]; });
  };
  open("abc");
  Play(.15);
  open("de");
  Play(1);
  EXPECT_EQ(shown, "abcde");
  Back();
  open("f");
  Play(1);
  EXPECT_EQ(shown, "f");
}

TEST_F(SharedPopups, RewardsStandBelowTheirTitleHoweverManyCameBefore) {
  constexpr float kMiddle = -6;  // of their window, as the layout has it
  for (const int count : {20, 1, 16, 5}) {
    SCOPED_TRACE(count);
    manager->ShowRewards(count, [](Object&, int) {});
    Play(.5);
    Scroll& list = manager->object.Part("groupCell").Get<Scroll>();
    EXPECT_FLOAT_EQ(list.object.position.y + list.WindowMiddle().y, kMiddle);
    // Leaves the list scrolled as the popup closes, so the next round fails if the offset is
    // carried over.
    list.SetOffset(150);  // he looks at the last ones
    Play(.1);
    Back();
    Play(.4);
  }
}

TEST_F(SharedPopups, TheBackKeyDoesNotWaitForTheRewardsToCome) {
  manager->ShowRewards(40, [](Object&, int) {});
  // The background button would need 3 s with 40 cells; the back key closes after .1 s.
  Play(.1);
  Back();
  Play(.4);
  EXPECT_FALSE(Shows("reward"));
}

TEST_F(SharedPopups, ACelebrationCoversTheRewardsThatBroughtIt) {
  manager->ShowRewards(1, [](Object&, int) {});
  Play(1);
  Open(kWin, {.isOverlay = true});
  EXPECT_GT(Find(kWin)->object.Get<Canvas>().order, manager->object.Part("reward").Get<Canvas>().order);
  Back();
  EXPECT_FALSE(Find(kWin));
  EXPECT_TRUE(Shows("reward"));
  Back();
  EXPECT_FALSE(Shows("reward"));
}

TEST_F(SharedPopups, ATimeToHideCountsOnlyForItsOwnRewards) {
  const auto load = [](Object&, int) {};
  manager->ShowRewards(1, load, {.delayHide = 2});
  Play(1);
  // Joins the first rewards without a time to hide. The 2 s given before would end 1 s from now,
  // and must no longer count.
  manager->ShowRewards(1, load);
  Play(2);
  EXPECT_TRUE(Shows("reward"));
  manager->ShowRewards(1, load, {.delayHide = 2});
  Play(2.1);
  EXPECT_FALSE(Shows("reward"));
}

TEST_F(SharedPopups, ATooltipStaysUntilTheFingerThatCalledItIsLifted) {
  // Counted from the middle of the screen, at 360, 640, the finger is at 340, 620, almost in the
  // corner. The bubble is pushed back until its right and upper edges are at 350 and 630, 10 short
  // of the screen's.
  TouchDown({700, 20});
  Frames(1);
  manager->ShowTooltips("How much of it you have");
  Play(1);
  EXPECT_TRUE(Shows("tooltips"));
  const Image& bubble = manager->object.Part("bgText").Get<Image>();
  EXPECT_FLOAT_EQ(bubble.object.position.x + bubble.size.x / 2, 350);
  EXPECT_FLOAT_EQ(bubble.object.position.y + bubble.size.y / 2, 630);
  TouchUp({700, 20});
  Frames(1);
  EXPECT_FALSE(Shows("tooltips"));
}

TEST_F(SharedPopups, ATooltipLeavesInViewWhatWasTapped) {
  Object& button = Object::Instantiate("cells/button");
  button.Add<Canvas>();
  // Once in the middle and once near the upper edge, where pixel 640 - 590 = 50 leaves no room
  // above. The bubble may go to either side, as long as the two don't overlap in height.
  for (const float y : {0.f, 590.f}) {
    button.position.y = y / kUnitsInWorldUnit;
    TouchDown({360, 640 - y});
    Frames(1);
    manager->ShowTooltips("What it does");
    const Object& bubble = manager->object.Part("bgText");
    const Box told = RoomOf(bubble, manager->object), tapped = RoomOf(button, manager->object);
    EXPECT_TRUE(told.low.y > tapped.high.y || told.high.y < tapped.low.y) << y;
    TouchUp({360, 640 - y});
    Frames(1);
  }
}

TEST_F(SharedPopups, ATooltipAboutAFighterCountsAlongAndGoesByItself) {
  Object& fighter = Object::Instantiate("cells/button");
  fighter.Add<Canvas>();
  int hp = 100;
  // The function is asked again while the tooltip shows, so 100 turns into 60. An empty text ends
  // it early, as the second half shows.
  manager->FollowInTooltips([&] { return hp > 0 ? Format("HP {0}", hp) : ""; }, {fighter});
  hp = 60;
  Play(1);
  EXPECT_EQ(manager->object.Part("bgText").Part("textContent").Get<Text>().text, "HP 60");
  Play(5);
  EXPECT_FALSE(Shows("tooltips"));
  manager->FollowInTooltips([&] { return hp > 0 ? Format("HP {0}", hp) : ""; }, {fighter});
  hp = 0;
  Play(1);
  EXPECT_FALSE(Shows("tooltips"));
}

TEST_F(SharedPopups, ATapBesideATooltipReachesWhatItWasMeantFor) {
  constexpr Vec2 kTeller{360, 640}, kAbove{360, 540}, kBelow{360, 900};
  Object& screen = Object::Instantiate("cells/button");
  screen.Add<Canvas>();
  const auto button = [&](Vec2 pixel) -> Button& {
    Object& made = Object::Instantiate("cells/button", &screen);
    made.position.y = 640 - pixel.y;
    return made.Get<Button>();
  };
  const auto tap = [this](Vec2 pixel) {
    Play(1);
    TouchDown(pixel);
    Frames(2);
    TouchUp(pixel);
    Frames(2);
  };
  Button &teller = screen.Get<Button>(), &covered = button(kAbove), &other = button(kBelow);
  int heard = 0, expected = 0;
  for (Button* meant : {&covered, &other}) meant->clicked.Connect(*meant, [&] { ++heard; });
  teller.clicked.Connect(teller, [this] { manager->ShowTooltips("What it does"); });

  for (const bool isTold : {true, false, true}) {  // the second tap closes it
    tap(kTeller);
    EXPECT_EQ(Shows("tooltips"), isTold);
  }
  // With the tooltip open, a single tap both closes it and reaches the button, even the one under
  // the bubble. The tap on the teller then opens it again for the next round.
  for (const Vec2 meant : {kAbove, kBelow}) {  // one of them lies under the bubble
    tap(meant);
    EXPECT_FALSE(Shows("tooltips"));
    EXPECT_EQ(heard, ++expected);
    tap(kTeller);
  }
  // The loop has left the tooltip open, so the covered button is hidden again. Marked as one that
  // costs, it must not hear the tap this time.
  Costs::Mark(covered.object, true);
  tap(kAbove);
  EXPECT_EQ(heard, expected) << "nobody pays for what he can't see";
}
}  // namespace
