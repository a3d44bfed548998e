#include "engine/paint/text_painter.h"

#include <gtest/gtest.h>

#include "engine/paint/fonts.h"
#include "engine/paint/text_layout.h"

namespace {
float WidthOf(const std::string& text, TextLook look = {}) { return MeasureText(text, look).x; }
}  // namespace

TEST(PaintedText, StandsByTheMiddleOfItsCapitals) {
  const PaintedText text = PaintText("H", {.style = "quiet", .size = 50}, 2);
  int top = text.height, bottom = 0;
  for (int y = 0; y < text.height; ++y)
    for (int x = 0; x < text.width; ++x)
      if (text.pixels[std::size_t(y * text.width + x)] >> 24 > 127)
        top = std::min(top, y), bottom = std::max(bottom, y + 1);
  EXPECT_NEAR(float(top + bottom) / 2, text.origin.y, 1);
  EXPECT_NEAR(float(bottom - top), .714f * 100, 1.5f);
}

TEST(PaintedText, TagsThatAreNoneShowAsTyped) {
  const float plain = WidthOf("gold");
  for (const char* tagged :
       {"<color=gold>gold</color>", "<color=#FFC63F>gold", "gold</b></size>", "<color=nothing>gold</color>",
        "<i>gold</i>", "<sprite=nothing>gold", "<size=huge>gold</size>", "<color=>gold"})
    EXPECT_FLOAT_EQ(WidthOf(tagged), plain) << tagged;
  for (const char* typed : {"<gold", "gold>", "<>gold", "<gold>", "<<b>gold", "a < b > gold"})
    EXPECT_GT(WidthOf(typed), plain) << typed;
  EXPECT_GT(WidthOf("<size=48>gold"), 1.9f * plain);
  EXPECT_GT(WidthOf("<sprite=3>gold"), plain + 24);
  EXPECT_GT(WidthOf("<i>gold</i>", {.isPlain = true}), plain + 24);
}

TEST(PaintedText, BreaksAndShrinksToTheWidthGiven) {
  const float height = MeasureText("A", {}).y;
  for (const char* text : {"two words and two more", "averylongwordwithoutanyblank", "長い行はどこでも改行できます。",
                           "👍👍👍👍👍👍👍👍"}) {
    const Vec2 size = MeasureText(text, {.wrap = 120});
    EXPECT_LE(size.x, 120) << text;
    EXPECT_GE(size.y, 2 * height) << text;
  }
  EXPECT_FLOAT_EQ(WidthOf("a line that is too long", {.most = 200}), 200);
  EXPECT_FLOAT_EQ(MeasureText("W", {.wrap = 1}).y, height);
}

TEST(PaintedText, ACursorStandsBetweenCharactersNotWithin) {
  std::vector<std::size_t> places;
  for (const TextCursor& cursor : TextCursors("ffl👨🏼‍🦱é\n ", {})) places.push_back(cursor.at);
  EXPECT_EQ(places, (std::vector<std::size_t>{0, 1, 2, 3, 18, 20, 21, 22}));
  EXPECT_EQ(TextCursors("", {}).size(), 1u);
}

TEST(PaintedText, GoesOnWithoutFontsAndWithBrokenBytes) {
  EXPECT_NO_THROW(PaintText("\xFF\xF0\x9F <color=\xC3> \xE2\x80", {}, 2));
  EXPECT_EQ(PaintText("", {}, 2).width, 0);
  SetFontFolders({"/nowhere"});
  EXPECT_EQ(PaintText("gold 🔥 ไทย <sprite=1>", {}, 2).width, 0);
  EXPECT_EQ(TextCursors("gold", {}).size(), 1u);
  SetFontFolders({});
  EXPECT_GT(PaintText("gold", {}, 2).width, 0);
}

TEST(TextSize, WhatWouldBeTooSmallToReadWrapsOrIsShortened) {
  const TextLayout words = LayOutText("a line that is too long", {.most = 100});
  const TextLayout word = LayOutText("Sonderangebotswoche", {.most = 100});
  for (const TextLayout* layout : {&words, &word}) {
    EXPECT_LE(layout->size.x, 100.01f);
    EXPECT_GE(layout->lines.at(0).size, 17.99f);
  }
  EXPECT_EQ(words.lines.size(), 2u);
  EXPECT_EQ(word.lines.size(), 1u);
  for (const char* number : {"1,234,567,890", "Lv.123456789"})
    EXPECT_EQ(LayOutText(number, {.most = 50}).glyphs.size(), std::string(number).size()) << "a number stays whole";
}

TEST(TextSize, AWrappedTextShrinksRatherThanBreakAWord) {
  const float word = MeasureText("Belohnungen", {}).x;
  const TextLayout shrunk = LayOutText("Belohnungen Belohnungen", {.wrap = word * .8f});
  EXPECT_EQ(shrunk.lines.size(), 2u);
  EXPECT_LE(shrunk.size.x, word * .8f);
  const TextLayout broken = LayOutText("Belohnungen", {.wrap = word * .4f});  // too small to read otherwise
  EXPECT_EQ(broken.scale, 1);
  EXPECT_GE(broken.lines.size(), 3u);
}
