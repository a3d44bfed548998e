#include "engine/play/legible.h"

#include "engine/paint/text_painter.h"
#include "engine_fixture.h"

namespace {
class Legible : public EngineTest {
protected:
  std::vector<std::string> Unreadable(const std::string& children) {
    MeasureText("", {});  // reads the game's text styles before this test hides them
    WriteContent("ui/test", R"({ "name": "screen", "Canvas": {}, "children": [)" + children + "] }");
    Object::Instantiate("ui/test");
    Frames(1);
    return FindUnreadable();
  }
};

TEST_F(Legible, LettersStayLargeEnoughInWhateverIsDrawnSmaller) {
  EXPECT_EQ(Unreadable(R"({ "name": "cell", "scale": 0.5, "children": [
      { "name": "level", "Text": { "text": "Lv. 7", "style": "level" } },
      { "name": "title", "at": [0, 200], "Text": { "text": "<size=9>much too small</size> a title", "most": 200 } } ] })"),
            std::vector<std::string>());
}

TEST_F(Legible, TellsOfNumbersWithoutRoomAndOfTextsUnderOthersOrUnderButtons) {
  const std::vector<std::string> found = Unreadable(R"(
    { "name": "cell", "scale": 0.5, "children": [ { "name": "price", "Text": { "text": "1,234,567", "most": 60 } } ] },
    { "name": "under", "at": [0, 300], "Text": { "text": "Mushrooms" } },
    { "name": "over", "at": [20, 310], "Text": { "text": "Blueberries" } },
    { "name": "hidden", "at": [0, -300], "Text": { "text": "Mushrooms" } },
    { "name": "panel", "at": [0, -300], "Area": { "size": [400, 300] } },
    { "name": "title", "at": [0, -300], "Text": { "text": "Blueberries" } },
    { "name": "about", "at": [0, 500], "Text": { "text": "Strawberries" } },
    { "name": "btBuy", "at": [40, 500], "Area": { "size": [100, 80] }, "Button": {} })");
  ASSERT_EQ(found.size(), 3u);
  EXPECT_EQ(found[0].substr(0, found[0].find(" is ")), "screen/cell/price \"1,234,567\"");
  EXPECT_EQ(found[1], "screen/under \"Mushrooms\" lies under screen/over \"Blueberries\"");
  EXPECT_EQ(found[2], "screen/about \"Strawberries\" lies under screen/btBuy");
}
}  // namespace
