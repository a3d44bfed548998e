#include "engine/ui/input.h"

#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/ui/button.h"
#include "engine/ui/costs.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll.h"
#include "engine_fixture.h"

namespace {
class Listener : public Component {};

// A screen of plain boxes, 720 x 1280; places are canvas units from its middle.
class InputTest : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    SetFrameParts({.input = TellInput});
    screen = Object::Create("screen");
    screen->Add<Canvas>();
    listener = screen->Add<Listener>();
  }
  Object& Box(Vec2 at, Vec2 size, Object* parent = nullptr) {
    Object& box = Object::Create("box", parent ? parent : screen.Get());
    box.position = at;
    box.Add<Area>().size = size;
    return box;
  }
  Button& AddButton(Vec2 at, Vec2 size, int& taps) {
    Button& button = Box(at, size).Add<Button>();
    button.clicked.Connect(*listener, [&taps] { ++taps; });
    return button;
  }
  static Vec2 Pixel(Vec2 unit) { return Vec2{unit.x, -unit.y} * View::PixelsInUnit() + View::pixels * .5f; }
  static void Tap(Vec2 unit) {
    TouchDown(Pixel(unit));
    TouchUp(Pixel(unit));
  }

  Ref<Object> screen;
  Ref<Listener> listener;
};

TEST_F(InputTest, AShieldRaisedByOneTapStopsTheNextOfTheSameFrame) {
  int taps = 0;
  Button& button = AddButton({}, {200, 100}, taps);
  button.clicked.Connect(*listener, [this] { Box({}, {720, 1280}); });
  Tap({});
  Tap({});
  Frames(1);
  EXPECT_EQ(taps, 1);
}

TEST_F(InputTest, ADoubleTapIsNotForWhatItsFirstTapBroughtUp) {
  int opened = 0, bought = 0;
  AddButton({}, {200, 100}, opened).clicked.Connect(*listener, [&] { AddButton({}, {720, 1280}, bought); });
  Tap({});
  Play(.2);
  Tap({5, 5});
  Play(.2);
  EXPECT_EQ(opened, 1);
  EXPECT_EQ(bought, 0);
  Tap({});
  Frames(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(InputTest, WhoTapsOnAtOneSpotPaysForNothingThatComesUpThere) {
  int closed = 0, bought = 0;
  const auto bringUp = [&] { Costs::Mark(AddButton({}, {200, 100}, bought).object); };
  const std::pair<const char*, Action> beginnings[]{
      {"a shield", [&] { Box({}, {720, 1280}), Tap({}), Frames(1), screen->Children().back()->Destroy(), bringUp(); }},
      {"a screen that the tap closes", [&] {
         Button& last = AddButton({}, {200, 100}, closed);
         last.clicked.Connect(*listener, [&] { last.object.Destroy(), bringUp(); });
         Tap({}), Frames(1);
       }}};
  for (const auto& [name, begin] : beginnings)
    for (const double pause : {.1, .4, .5}) {
      SCOPED_TRACE(Format("{0}, a tap each {1} s", name, pause));
      bought = 0;
      begin();
      const double cameUp = Time::real;
      for (int taps = 0; bought == 0 && taps < 50; ++taps) Play(pause), Tap({5, 5}), Frames(1);
      EXPECT_NEAR(Time::real - cameUp, pause < .45 ? 1.1 : pause, .15) << "he must have seen it, or looks first";
      for (int taps = 0; taps < 2; ++taps) Play(.1), Tap({}), Frames(1);
      EXPECT_EQ(bought, 3) << "then he means it, as often as he likes";
      screen->Children().back()->Destroy();
    }
}

TEST_F(InputTest, WhoTapsOnDoesNotPayWithWhatAButtonHasNotTakenBefore) {
  int bought = 0;
  Button& button = Box({}, {200, 100}).Add<Button>();
  Costs::Mark(button.object);
  button.clicked.Connect(*listener, [&] {
    if (++bought == 2) button.object.Get<Costs>().changed = Time::real;  // that was his last key
  });
  for (int taps = 0; taps < 4; ++taps) Play(.3), Tap({}), Frames(1);
  EXPECT_EQ(bought, 2);
  Play(.5), Tap({}), Frames(1);
  EXPECT_EQ(bought, 3) << "he has looked";
}

TEST_F(InputTest, WhoTapsOnPaysNoMoneyUntilHePauses) {
  int bought = 0;
  Box({}, {720, 1280});
  Tap({}), Frames(1);
  screen->Children().back()->Destroy();
  Button& card = AddButton({}, {200, 100}, bought);
  Costs::Mark(card.object);
  card.object.Get<Costs>().areMoney = true;
  for (int taps = 0; taps < 20; ++taps) Play(.4), Tap({}), Frames(1);
  EXPECT_EQ(bought, 0);
  Play(.5), Tap({}), Frames(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(InputTest, AnotherGameHearsNothingOfWhatTheLastOneTouched) {
  for (int games = 0; games < 2; ++games) {
    ResetEngine();
    SetUp();
    int bought = 0;
    Costs::Mark(AddButton({}, {200, 100}, bought).object);
    Tap({}), Frames(1);
    EXPECT_EQ(bought, 1);
    Tap({});  // nobody is told of it any more
  }
}

TEST_F(InputTest, ATapBesideSomethingThatCostsOrADragOverItDelaysNoTapOnIt) {
  int bought = 0;
  Costs::Mark(AddButton({}, {200, 100}, bought).object);
  Tap({120, 0});
  Tap({90, 0});
  Frames(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(InputTest, ASwipeOverAWideCardIsNoTapOnItButAnUnsteadyFingerTaps) {
  int taps = 0;
  AddButton({}, {690, 196}, taps);
  const auto slide = [this](Vec2 way) {
    TouchDown(Pixel({-150, 0}));
    TouchMove(Pixel(Vec2{-150, 0} + way * .5f));
    TouchUp(Pixel(Vec2{-150, 0} + way));
    Frames(1);
  };
  slide({300, 10});
  EXPECT_EQ(taps, 0);
  slide({30, 10});
  EXPECT_EQ(taps, 1);
}

TEST_F(InputTest, SmallButtonsTakeFingersThatComeNearButNotFromTheirNeighbours) {
  int small = 0, neighbour = 0, behind = 0;
  AddButton({0, 0}, {600, 600}, behind);
  AddButton({70, 0}, {80, 80}, neighbour);  // from x 30 on
  AddButton({0, 0}, {28, 28}, small);       // reaches 44 far
  Tap({-40, 30}), Tap({20, 0});
  Tap({36, 0});
  Tap({-50, 0});
  Frames(1);
  EXPECT_EQ(small, 2);
  EXPECT_EQ(neighbour, 1);
  EXPECT_EQ(behind, 1);
}

TEST_F(InputTest, ATapBesideAButtonOnACardThatGivesWayIsForTheCard) {
  int told = 0, bought = 0;
  Button& card = AddButton({}, {690, 160}, told);
  Box({216, 0}, {234, 112}, &card.object).Add<Button>().clicked.Connect(*listener, [&] { ++bought; });
  const Vec2 beside{98, 0};  // by a unit; the button's edge comes nearer to the middle while the card is pressed
  TouchDown(Pixel(beside));
  Play(.1);
  TouchUp(Pixel(beside));
  Frames(1);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(bought, 0);
}

TEST_F(InputTest, AFingerThatOnlyStopsAListIsNoTapSoTheNextOneIsHeard) {
  int taps = 0;
  Scroll& list = Box({}, {400, 800}).Add<Scroll>();
  list.size = {400, 400};
  Box({}, {400, 800}, &list.object).Add<Button>().clicked.Connect(*listener, [&] { ++taps; });
  TouchDown(Pixel({0, 100}));
  for (float way = 0; way < 120; way += 20) TouchMove(Pixel({0, 100 + way})), Frames(1);
  TouchUp(Pixel({0, 200}));
  Frames(2);
  ASSERT_TRUE(list.TakesPresses());
  Tap({}), Frames(1);
  EXPECT_EQ(taps, 0);
  Play(.1), Tap({}), Frames(1);
  EXPECT_EQ(taps, 1);
}

TEST_F(InputTest, AListWithStepsComesToRestWhereNoneOfItsThingsIsCut) {
  Scroll& list = Box({}, {600, 100}).Add<Scroll>();
  list.size = {200, 100};
  list.way = ScrollWay::RIGHT;
  list.step = 100;
  Box({}, {600, 100}, &list.object).Add<Button>();
  for (const auto& [dragged, rests] :
       std::initializer_list<std::pair<float, float>>{{-130, 100}, {-170, 300}, {40, 300}}) {
    TouchDown(Pixel({}));
    for (int part = 1; part <= 10; ++part) TouchMove(Pixel({dragged * float(part) / 10, 0})), Frames(1);
    Play(.5);  // it stands under the finger
    TouchUp(Pixel({dragged, 0}));
    Play(.5);
    EXPECT_FLOAT_EQ(list.Offset(), rests) << dragged;
  }
  TurnWheel(Pixel({}), 0);
  Play(.5);
  EXPECT_FLOAT_EQ(list.Offset(), 300) << "a touchpad's sideways wipe";
  list.SetOffset(0, .25f);
  Frames(5);
  list.object.Hide();
  list.object.Show();
  EXPECT_FLOAT_EQ(std::remainder(list.Offset(), list.step), 0) << "hidden on its way";
}

TEST_F(InputTest, AFingerOnADestroyedScreenTapsNothing) {
  int taps = 0;
  AddButton({}, {200, 100}, taps);
  AddButton({}, {200, 100}, taps);
  TouchDown(Pixel({}));
  Frames(1);
  screen->Children().back()->Destroy();  // the other one lies under the finger now
  TouchMove(Pixel({5, 0}));
  TouchUp(Pixel({}));
  Frames(1);
  EXPECT_EQ(taps, 0);
}
}  // namespace
