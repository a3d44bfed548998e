#include <SDL.h>

#include "engine/app/window_events.h"
#include "engine/base/utf8.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/platform/device.h"
#include "engine/ui/button.h"
#include "engine/ui/cells.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/long_list.h"
#include "engine/ui/places.h"
#include "engine/ui/scroll.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine_fixture.h"

namespace {
class Owner : public Component {};

class Widgets : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    SetFrameParts({.input = TellInput});
    MeasureText("", {});  // reads the game's text styles, once and for all, before this test hides them
  }
  // A screen whose children are these; places are canvas units from the middle.
  void Show(const std::string& children) {
    WriteContent("ui/test", R"({ "name": "test", "Canvas": {}, "children": [)" + children + "] }");
    WriteContent("cells/box", R"({ "name": "box", "Area": { "size": [100, 50] } })");
    screen = Object::Instantiate("ui/test");
    owner = screen->Add<Owner>();
    Frames(1);
  }
  template <class T>
  T& Part(const char* name) {
    return screen->Part(name).Get<T>();
  }
  static Vec2 Pixel(Vec2 unit) { return Vec2{unit.x, -unit.y} * View::PixelsInUnit() + View::pixels * .5f; }
  void Tap(Vec2 unit) {
    TouchDown(Pixel(unit));
    TouchUp(Pixel(unit));
    Frames(1);
  }
  void Drag(Vec2 from, Vec2 to) {
    TouchDown(Pixel(from));
    TouchMove(Pixel(to));
    TouchUp(Pixel(to));
    Frames(1);
  }
  Vec2 PlaceOf(const Object& object) { return screen->ToLocal(object.World()); }

  Ref<Object> screen;
  Ref<Owner> owner;
};

TEST_F(Widgets, HiddenChildrenTakeNoRoomAndOutwardLayoutsFollow) {
  Show(R"(
    { "name": "all", "Column": { "gap": 10, "anchor": [0, 1] }, "children": [
      { "name": "row", "Row": { "gap": 20 }, "children": [
        { "name": "a", "Area": { "size": [100, 40] } },
        { "name": "b", "Area": { "size": [60, 80] }, "shown": false },
        { "name": "c", "Area": { "size": [100, 40] } } ] },
      { "name": "foot", "Area": { "size": [10, 10] } } ] })");
  const Object &a = screen->Part("a"), &foot = screen->Part("foot");
  EXPECT_EQ(a.position.x, -60);
  EXPECT_FLOAT_EQ(PlaceOf(foot).y, -55);
  screen->Part("b").Show();
  Frames(1);
  EXPECT_EQ(a.position.x, -100);
  EXPECT_FLOAT_EQ(PlaceOf(foot).y, -95);
  EXPECT_EQ(Part<Column>("all").Size(), (Vec2{300, 100}));
}

TEST_F(Widgets, ADotOnATabsCornerMovesNoTab) {
  Show(R"(
    { "name": "row", "Row": {}, "children": [
      { "name": "a", "children": [
        { "Area": { "size": [100, 40] } },
        { "name": "dot", "at": [50, 20], "shown": false, "TakesNoRoom": {}, "Area": { "size": [30, 30] } } ] },
      { "name": "b", "Area": { "size": [100, 40] } } ] })");
  EXPECT_EQ(screen->Part("b").position.x, 50);
  screen->Part("dot").Show();
  Frames(1);
  EXPECT_EQ(screen->Part("b").position.x, 50);
}

TEST_F(Widgets, WhatComesInAFrameStandsRightInItsFirstPicture) {
  WriteContent("ui/row", R"({ "Canvas": {}, "children": [ { "Row": {}, "children": [
      { "name": "a", "Area": { "size": [100, 40] } }, { "name": "b", "Area": { "size": [60, 40] }, "shown": false } ] } ] })");
  Ref<Object> row;
  float seen = 0;
  SetFrameParts({.input =
                     [&] {
                       row = Object::Instantiate("ui/row");
                       row->Part("b").Show();  // after the layout looked at its children
                     },
                 .draw = [&] { seen = row->Part("a").position.x; }});
  Frames(1);
  EXPECT_EQ(seen, -30);
}

TEST_F(Widgets, ARowKnowsItsWidthBeforeItsScreenShows) {
  WriteContent("ui/folded", R"({ "shown": false, "children": [ { "name": "row", "Row": { "gap": 4 }, "children": [
      { "name": "a", "Area": { "size": [100, 40] } }, { "name": "b", "Area": { "size": [60, 40] } } ] } ] })");
  EXPECT_EQ(Object::Instantiate("ui/folded").Part("row").Get<Row>().Size().x, 164);
}

TEST_F(Widgets, PanelsFitWhatIsPutIntoThemInTheirFirstPicture) {
  WriteContent("ui/panels", R"({ "Canvas": {}, "children": [ { "name": "column", "Column": {}, "children": [
      { "name": "panel", "Image": { "sprite": "ui/inset", "size": [100, 20] }, "SizedPanel": { "above": 5 }, "children": [
        { "name": "content", "children": [ { "name": "told", "Area": { "size": [50, 10] } } ] } ] },
      { "name": "foot", "Area": { "size": [100, 10] } } ] } ] })");
  Ref<Object> panels;
  float content = 0, foot = 0;
  SetFrameParts({.input =
                     [&] {
                       panels = Object::Instantiate("ui/panels");
                       panels->Part("told").Get<Area>().size.y = 85;
                     },
                 .draw =
                     [&] {
                       content = panels->Part("content").position.y;
                       foot = panels->Part("foot").position.y;
                     }});
  Frames(1);
  EXPECT_FLOAT_EQ(content, -2.5f);
  EXPECT_FLOAT_EQ(foot, -45);
}

TEST_F(Widgets, ADragInAScrollViewScrollsAndTapsNothing) {
  Show(R"({ "name": "list", "Grid": { "cell": [100, 50] }, "Cells": { "file": "cells/box" },
            "Scroll": { "size": [100, 100] } })");
  int taps = 0;
  Cells& cells = Part<Cells>("list");
  for (int i = 0; i < 10; ++i) cells.At<Area>(i).object.Add<Button>().clicked.Connect(*owner, [&] { ++taps; });
  Frames(1);
  const Scroll& scroll = Part<Scroll>("list");
  EXPECT_EQ(scroll.Most(), 400);
  Drag({0, -25}, {0, 25});
  EXPECT_EQ(scroll.Offset(), 50);
  EXPECT_EQ(taps, 0);
  Tap({0, -25});
  Tap({0, -75});  // below the window
  EXPECT_EQ(taps, 1);
  Drag({0, 0}, {0, -300});  // beyond its beginning: it gives way and comes back
  EXPECT_LT(scroll.Offset(), 0);
  Play(1);
  EXPECT_EQ(scroll.Offset(), 0);
  Part<Scroll>("list").ShowPart(cells.At<Area>(9).object);
  EXPECT_EQ(scroll.Offset(), 400);
  EXPECT_EQ(PlaceOf(cells.At<Area>(9).object), (Vec2{0, -25}));
}

TEST_F(Widgets, AScrollViewFindsItsPartsWhileItsPopupIsStillFolded) {
  Show(R"({ "name": "popup", "scale": 0, "children": [
            { "name": "list", "Column": { "padding": { "top": 8 } }, "Cells": { "file": "cells/box" }, "Scroll": { "size": [100, 100] } } ] })");
  Cells& cells = Part<Cells>("list");
  cells.At<Area>(9);
  Part<Scroll>("list").ShowPart(cells.At<Area>(4).object);
  EXPECT_EQ(Part<Scroll>("list").Offset(), 4 * cells.At<Area>(0).size.y);  // as much room above it as above the first
}

TEST_F(Widgets, AFlingRollsOnAndAFingerOnlyStopsIt) {
  Show(R"({ "name": "list", "Scroll": { "size": [100, 100] }, "children": [
            { "name": "long", "Area": { "size": [100, 5000] }, "Button": { "sound": "" } } ] })");
  int taps = 0;
  Part<Button>("long").clicked.Connect(*owner, [&] { ++taps; });
  TouchDown(Pixel({0, -40}));
  for (float y = -40; y <= 40; y += 20) TouchMove(Pixel({0, y})), Frames(1);
  TouchUp(Pixel({0, 40}));
  Frames(10);
  const Scroll& scroll = Part<Scroll>("list");
  EXPECT_GT(scroll.Offset(), 150);
  Tap({});
  const float stopped = scroll.Offset();
  Frames(5);
  EXPECT_EQ(scroll.Offset(), stopped);
  EXPECT_EQ(taps, 0);
}

TEST_F(Widgets, ALongListShowsEveryRowWithFewObjects) {
  Show(R"({ "name": "list", "at": [0, 300], "shown": false,
            "LongList": { "file": "cells/box", "rowHeight": 50 }, "Scroll": { "size": [100, 200] } })");
  LongList& list = Part<LongList>("list");
  std::map<const Area*, int> shown;
  list.Show<Area>(*owner, 1000, [&](Area& row, int index) { shown[&row] = index; });
  const auto rowAt = [&](Vec2 place) {
    DrawList drawn;
    drawn.Collect();
    return shown.at(dynamic_cast<const Area*>(drawn.Topmost(Pixel(place))->visual));
  };
  list.object.Show();  // it was filled before
  EXPECT_EQ(rowAt({0, 399}), 0);
  list.JumpTo(500);
  EXPECT_EQ(rowAt({0, 399}), 500);
  EXPECT_EQ(rowAt({0, 201}), 503);
  list.JumpToEnd();
  EXPECT_EQ(rowAt({0, 201}), 999);
  list.SetCount(3);
  EXPECT_EQ(rowAt({0, 399}), 0);
  EXPECT_LT(shown.size(), 8u);
}

TEST_F(Widgets, OneToggleOfAGroupIsOnAndOnlyRealChangesAreTold) {
  Show(R"({ "name": "tabs", "ToggleGroup": {}, "children": [
            { "name": "a", "at": [-100, 0], "Area": {}, "Toggle": { "on": true } },
            { "name": "b", "at": [100, 0], "Area": {}, "Toggle": {} } ] })");
  Toggle &a = Part<Toggle>("a"), &b = Part<Toggle>("b");
  std::string told;
  a.changed.Connect(*owner, [&](bool on) { told += on ? "A" : "a"; });
  b.changed.Connect(*owner, [&](bool on) { told += on ? "B" : "b"; });
  Tap({-100, 0});  // the one that is on stays on
  Tap({100, 0});
  b.Set(true);
  a.Set(true);
  EXPECT_EQ(told, "aBbA");
}

TEST_F(Widgets, AnInputFieldTakesWhatFits) {
  Show(R"({ "name": "name", "Area": { "size": [300, 80] }, "InputField": { "limit": 6 }, "children": [
            { "name": "placeholder", "Text": { "text": "Name" } }, { "name": "text", "Text": {} } ] })");
  InputField& field = Part<InputField>("name");
  TypeText("lost");  // no field was tapped
  Tap({});
  TypeText("Жанна");
  PressEditKey(EditKey::ERASE);
  PressEditKey(EditKey::START);
  TypeText("é\nxyz");
  Frames(1);
  EXPECT_EQ(field.Value(), "éxЖанн");
  EXPECT_FALSE(screen->Part("placeholder").Shown());
  Tap({0, 300});
  TypeText("lost");
  Frames(1);
  EXPECT_EQ(field.Value(), "éxЖанн");
  field.kind = InputKind::NUMBER;
  field.SetValue("a1b2");
  EXPECT_EQ(field.Value(), "12");
}

TEST_F(Widgets, AnInputFieldErasesWhatWasTypedLast) {
  Show(
      R"({ "name": "name", "Area": { "size": [300, 80] }, "InputField": {}, "children": [ { "name": "text", "Text": {} } ] })");
  InputField& field = Part<InputField>("name");
  const std::pair<const char*, const char*> typed[] = {
      {"ที่", "ที"}, {"กำ", "ก"}, {"سلا", "سل"}, {"שָ", "ש"}, {"e\u0301", ""}, {"a👨🏼‍🦱", "a"}, {"", ""}};
  for (const auto& [before, after] : typed) {
    field.SetValue(before);
    field.Focus();
    PressEditKey(EditKey::ERASE);
    Frames(1);
    EXPECT_EQ(field.Value(), after) << before;
  }
  field.SetValue("שלום");  // to the left is onwards
  PressEditKey(EditKey::START), PressEditKey(EditKey::LEFT), PressEditKey(EditKey::ERASE);
  Frames(1);
  EXPECT_EQ(field.Value(), "לום");
}

TEST_F(Widgets, AnInputFieldShowsWhatIsTypedHoweverLongItIs) {
  Show(R"({ "name": "notice", "Area": { "size": [300, 80] }, "InputField": {}, "children": [
            { "Window": { "size": [280, 70] }, "children": [
              { "name": "text", "at": [-136, 0], "Text": { "align": "LEFT" } } ] } ] })");
  InputField& field = Part<InputField>("notice");
  const Text& line = Part<Text>("text");
  const auto expectFilled = [&line](const std::string& typed) {
    constexpr float kDensity = 2, kAir = 30;  // pixels of a large phone in a unit; a letter and a blank
    const PaintedText seen = PaintText(line.text, line.Look(), kDensity);
    const float left = line.object.position.x - seen.origin.x / kDensity;
    EXPECT_LT(left, -140 + kAir) << typed;
    EXPECT_GT(left + float(seen.width) / kDensity, 140 - kAir) << typed;
    EXPECT_LT(seen.width, 1000) << typed;
  };
  for (const std::string letters :
       {"We fight at 18:00. ", "今夜のボス戦に参加", "نحارب الزعيم الليلة ", "הערב boss ", "สู้บอสคืนนี้"}) {
    std::string typed;
    while (CountCharacters(typed) < 300) typed += letters;
    field.SetValue(typed);
    field.Focus();
    expectFilled(typed);
    const float place = line.object.position.x;
    Tap({20, 0});  // where he has found a slip: it stays under his finger
    EXPECT_EQ(line.object.position.x, place) << typed;
    PressEditKey(EditKey::START);
    Frames(1);
    expectFilled(typed);
  }
}

TEST_F(Widgets, APastedTextComesFromAnyKeyboard) {
  Show(
      R"({ "name": "name", "Area": { "size": [300, 80] }, "InputField": {}, "children": [ { "name": "text", "Text": {} } ] })");
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
  auto device = std::make_unique<DeviceStandIn>();
  device->clipboard = "code";
  SetDevice(std::move(device));
  const struct {
    SDL_Keycode key;
    SDL_Scancode place;
    const char* shown;
  } cases[] = {{SDLK_v, SDL_SCANCODE_V, "code"},
               {0x43C, SDL_SCANCODE_V, "code"},        // Russian м
               {SDLK_v, SDL_SCANCODE_PERIOD, "code"},  // Dvorak
               {SDLK_k, SDL_SCANCODE_V, ""}};          // what Dvorak has there
  for (const auto& [key, place, shown] : cases) {
    InputField& field = Part<InputField>("name");
    field.SetValue("");
    field.Focus();
    SDL_Event event{};
    event.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = place, .sym = key, .mod = KMOD_LCTRL}};
    SDL_PushEvent(&event);
    TakeWindowEvents();
    Frames(1);
    EXPECT_EQ(field.Value(), shown) << key;
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  SetDevice(std::make_unique<DeviceStandIn>());
}

TEST_F(Widgets, AWordBelowAButtonsPictureBelongsToIt) {
  Show(R"({ "name": "spin", "Button": { "sound": "" }, "children": [
            { "Area": { "size": [72, 72] } }, { "at": [0, -50], "Text": { "text": "Spin" } } ] },
          { "name": "fold", "at": [0, -90], "Area": { "size": [42, 42] }, "Button": { "sound": "" } })");
  int spins = 0, folds = 0;
  Part<Button>("spin").clicked.Connect(*owner, [&] { ++spins; });
  Part<Button>("fold").clicked.Connect(*owner, [&] { ++folds; });
  Tap({0, -50});
  EXPECT_EQ(spins, 1);
  Tap({0, -90});
  EXPECT_EQ(folds, 1);
  EXPECT_EQ(spins, 1);
}

TEST_F(Widgets, AWordDoesNotCatchWhatItsButtonLetsThrough) {
  Show(R"({ "name": "card", "Area": { "size": [200, 200] }, "Button": { "sound": "" }, "children": [
            { "name": "prize", "Area": { "size": [110, 110], "catchesTaps": false }, "Button": { "sound": "" },
              "children": [ { "at": [0, -31], "Text": { "text": "200" } } ] } ] })");
  int chosen = 0;
  Part<Button>("card").clicked.Connect(*owner, [&] { ++chosen; });
  Tap({0, -31});
  EXPECT_EQ(chosen, 1);
}

// As a phone's screen tells it: one thumb aims while the other one taps.
TEST_F(Widgets, TwoFingersDoTwoThings) {
  Show(R"({ "name": "volume", "at": [0, 320], "Area": { "size": [360, 40] }, "Slider": {} },
          { "name": "fire", "at": [0, -320], "Area": {}, "Button": { "sound": "" } })");
  int taps = 0;
  Part<Button>("fire").clicked.Connect(*owner, [&] { ++taps; });
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
  const auto touch = [](std::uint32_t type, SDL_FingerID finger, float x, float y) {
    SDL_Event event{};
    event.tfinger = {.type = type, .fingerId = finger, .x = x, .y = y};
    SDL_PushEvent(&event);
  };
  touch(SDL_FINGERDOWN, 700, .25f, .25f);
  touch(SDL_FINGERMOTION, 700, .5f, .25f);
  touch(SDL_FINGERDOWN, 900, .5f, .75f);
  touch(SDL_FINGERUP, 900, .5f, .75f);
  touch(SDL_FINGERMOTION, 700, .75f, .25f);
  TakeWindowEvents();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  Frames(1);
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(Part<Slider>("volume").Value(), 1);
}

TEST_F(Widgets, ASliderTellsEachStepOnce) {
  Show(R"({ "name": "amount", "Area": { "size": [200, 40] }, "Slider": { "least": 1, "most": 5, "step": 1 } })");
  std::string told;
  Part<Slider>("amount").changed.Connect(*owner, [&](float value) { told += std::to_string(int(value)); });
  TouchDown(Pixel({-100, 0}));
  for (float x = -90; x <= 150; x += 10) TouchMove(Pixel({x, 0}));
  Frames(1);
  EXPECT_EQ(told, "2345");
}

TEST_F(Widgets, HeadersKeepToTheTopAndListsGrowOnHighScreens) {
  Show(R"({ "name": "header", "at": [0, 580], "Area": {}, "ScreenEdge": { "side": "TOP" } },
          { "name": "between", "at": [0, 100], "Area": {}, "ScreenEdge": { "side": "TOP", "share": 0.5 } },
          { "name": "list", "Cells": { "file": "cells/box" }, "Scroll": { "size": [100, 1000] },
            "ScreenEdge": { "side": "BOTH" } })");
  Part<Cells>("list").At<Area>(0);
  SetScreen({360, 800});
  Frames(1);
  EXPECT_EQ(screen->Part("header").position.y, 740);
  EXPECT_EQ(screen->Part("between").position.y, 180);
  EXPECT_EQ(PlaceOf(Part<Cells>("list").At<Area>(0).object), (Vec2{0, 635}));
}

TEST_F(Widgets, WhatLiesBetweenTheBarsGetsSmallerOnLowScreensOnly) {
  Show(R"({ "name": "middle", "BetweenBars": { "top": 500, "bottom": -500 }, "children": [
            { "name": "upper", "at": [0, 500], "ScreenEdge": { "side": "TOP" }, "Area": {} },
            { "name": "lower", "at": [0, -500], "ScreenEdge": { "side": "BOTTOM" }, "Area": {} } ] })");
  for (const auto& [height, upper] : {std::pair{540.f, 400.f}, {640.f, 500.f}, {800.f, 660.f}}) {
    SetScreen({360, height});
    Frames(1);
    EXPECT_NEAR(PlaceOf(screen->Part("upper")).y, upper, .01f) << height;
    EXPECT_NEAR(PlaceOf(screen->Part("lower")).y, -upper, .01f) << height;
  }
}

TEST_F(Widgets, WhatGivesWayOnLowScreensComesBackWithTheirHeight) {
  Show(R"({ "name": "plate", "Area": {} }, { "name": "below", "Area": {}, "OnLowScreens": { "hides": "plate" } })");
  for (const auto& [height, isShown] : {std::pair{531.f, false}, {640.f, true}, {531.f, false}, {640.f, true}}) {
    SetScreen({360, height});
    Frames(1);
    EXPECT_EQ(screen->Part("plate").Shown(), isShown) << height;
  }
}
}  // namespace
