/*
 * Checks how widgets are found by name and judged tappable, how a screen is told as text, and at
 * which height a message covers the least that matters. Each test builds a small screen from JSON
 * with Show, which also runs a frame, and then questions it through the functions of sight.h and
 * clear_height.h.
 */
#include "engine/play/sight.h"

#include "core/ui/clear_height.h"
#include "engine/draw/view.h"
#include "engine/paint/text_painter.h"
#include "engine_fixture.h"

namespace {
class Seeing : public EngineTest {
protected:
  // Takes the children as JSON objects parted by commas, without the brackets around them, and
  // puts them under one canvas named screen.
  void Show(const std::string& children) {
    MeasureText("", {});  // reads the game's text styles before this test hides them
    WriteContent("ui/test", R"({ "name": "screen", "Canvas": {}, "children": [)" + children + "] }");
    Object::Instantiate("ui/test");
    Frames(1);
  }
};

TEST_F(Seeing, SaysWhyAFingerCanNotTap) {
  Show(R"(
    { "name": "free", "Area": {}, "Button": {}, "children": [
      { "name": "label", "Text": { "text": "tap <b>me</b>" } }, { "name": "badge", "Area": {} } ] },
    { "name": "covered", "at": [0, 200], "Area": {}, "Button": {} },
    { "name": "shield", "at": [0, 200], "Area": { "size": [200, 200] } },
    { "name": "peeping", "at": [0, 400], "Area": { "size": [300, 100] }, "Button": {} },
    { "name": "shield", "at": [0, 400], "Area": { "size": [100, 100] } },
    { "name": "off", "at": [0, -400], "Area": {}, "Button": { "interactable": false } },
    { "name": "faded", "at": [0, -200], "Group": { "alpha": 0 }, "Area": {}, "Button": {} },
    { "name": "away", "at": [900, 0], "Area": {}, "Button": {} },
    { "name": "list", "at": [250, 200], "Column": {}, "Scroll": { "size": [100, 150] }, "children": [
      { "name": "cell", "repeat": 5, "Area": {}, "Toggle": {} } ] },
    { "name": "panel", "shown": false, "children": [ { "name": "inside", "Area": {}, "Button": {} } ] })");
  // An empty problem means that a finger can tap it. A path may skip levels, as screen/label does,
  // and #2 is the second of a repeated name. The label counts as tappable through the button it
  // lies in. The shield over peeping is 100 wide against 300, so the sides stay free.
  const std::pair<const char*, const char*> problems[] = {
      {"free", ""},
      {"screen/label", ""},
      {"peeping", ""},
      {"cell#2", ""},
      {"nobody", "nothing named nobody"},
      {"cell#6", "nothing named cell#6"},
      {"panel/free", "nothing named panel/free"},
      {"covered", "covered covered by screen/shield"},
      {"off", "off switched off"},
      {"faded", "faded faded out"},
      {"away", "away off the screen"},
      {"list/cell#4", "list/cell#4 scrolled away"},
      {"inside", "inside hidden with screen/panel"},
  };
  for (const auto& [widget, problem] : problems) EXPECT_EQ(FindTappable(widget).problem, problem) << widget;
}

TEST_F(Seeing, MeansTheTopmostOfAName) {
  Show(R"(
    { "name": "popup", "at": [0, 300], "Area": {} }, { "name": "popup", "at": [0, -300], "Area": {} },
    { "name": "popup", "shown": false, "Area": {} })");
  // The topmost is the highest on the screen, not the last one drawn: of the two that show, the
  // one at 300 wins over the one at -300. This pixel's y grows upwards.
  EXPECT_EQ(FindWidget("popup").pixel, (Vec2{View::pixels.x / 2, View::pixels.y / 2 + 300 * View::PixelsInUnit()}));
}

TEST_F(Seeing, DescribesOnlyWhatShows) {
  Show(R"(
    { "name": "bar", "at": [0, 500], "children": [ { "name": "gold", "Text": { "text": "1<sprite=2>,5" } } ] },
    { "name": "star", "repeat": 9, "Area": {} },
    { "name": "away", "at": [900, 0], "Area": {}, "children": [ { "name": "deep", "Area": {} } ] },
    { "name": "timer" }, { "name": "panel", "shown": false, "Area": {} })");
  // Here y counts down from the top, so 500 above the middle gives 640 - 500 = 140. Sprite tags
  // drop out of the text, four of a repeated name are listed and the other 9 - 4 = 5 are counted
  // at the end, and nothing below a widget off the screen is told.
  EXPECT_EQ(DescribeScreen(),
            "scene \n"
            "  screen\n"
            "    bar/gold \"1,5\"  360 140\n"
            "    star  360 640\n"
            "    star#2  360 640\n"
            "    star#3  360 640\n"
            "    star#4  360 640\n"
            "    away  off the screen\n"
            "    ... 5 more star\n");
}

TEST_F(Seeing, AMessageRatherHidesWhatHisTouchDidNotChange) {
  Show(R"(
    { "name": "numbers", "at": [-330, 150], "children": [ { "name": "attack", "Text": { "text": "Attack 31,495" } } ] },
    { "name": "told", "at": [0, -150], "Text": { "text": "Throws a grenade at enemies" } })");
  const Object& message = Object::Create("message");
  const ClearHeightSearch search{.half = {300, 200}, .fromEdge = 380, .keepLow = -60, .keepHigh = 60};
  EXPECT_GT(FindClearHeight(message, search), 0);
  // The texts lie equally far above and below the middle. Unmarked, the numbers get covered; once
  // they must stay in sight, the message moves to the lower side.
  FindWidget("numbers").object->Add<StaysInSight>();
  EXPECT_LT(FindClearHeight(message, search), 0);
}
}  // namespace
