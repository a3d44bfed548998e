#include "engine/paint/text_painter.h"

#include <gtest/gtest.h>

#include "core/localize_manager.h"
#include "engine/base/content_files.h"
#include "engine/base/text_map.h"
#include "engine/base/utf8.h"
#include "engine/paint/fonts.h"
#include "engine/paint/line_breaks.h"
#include "engine/paint/text_layout.h"
#include "tools/page/word_marks.h"

namespace {
// The text as it stands on its lines, from left to right.
std::string AsSeen(const std::string& text) {
  TextLayout layout = LayOutText(text, {});
  std::ranges::stable_sort(layout.glyphs, {},
                           [](const PlacedGlyph& glyph) { return std::pair(glyph.line, glyph.at.x); });
  std::string seen;
  for (const PlacedGlyph& placed : layout.glyphs) {
    std::size_t end = placed.glyph.from;
    NextCharacter(text, end);
    seen += text.substr(placed.glyph.from, end - placed.glyph.from);
  }
  return seen;
}

std::vector<float> CursorPlaces(const std::string& text) {
  std::vector<float> places;
  for (const TextCursor& cursor : TextCursors(text, {.align = TextAlign::LEFT})) places.push_back(cursor.place.x);
  return places;
}

float WidthOf(const std::string& text, TextLook look = {}) { return MeasureText(text, look).x; }

// How many signs each line has, with 12 for every number.
std::vector<int> LineLengths(std::string text, const TextLook& look) {
  for (std::size_t from; (from = text.find('{')) != text.npos && text.find('}', from) != text.npos;)
    text.replace(from, text.find('}', from) + 1 - from, "12");
  const TextLayout layout = LayOutText(text, look);
  std::vector<int> lengths(layout.lines.size());
  for (const PlacedGlyph& glyph : layout.glyphs) ++lengths.at(glyph.line);
  return lengths;
}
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
  EXPECT_FLOAT_EQ(WidthOf("a line that is too long", {.size = 36, .most = 260}), 260);
  EXPECT_FLOAT_EQ(MeasureText("W", {.wrap = 1}).y, height);
}

TEST(PaintedText, KeepsMarksUnitsAndShortWordsWithTheirLike) {
  const std::pair<const char*, int> texts[] = {
      // and how many letters the second line has
      {"Au revoir !", 7},      {"Il reste : 12 %", 3}, {"Wait for 12 s", 3}, {"Wait for 12 seconds", 9},
      {"Less than 30% HP", 5}, {"4 düşmana %50", 3},   {"Walka w wieży", 6}, {"Po 3 s dostaje", 7},
      {"120% i ogłusza", 8},   {"制限時間は5秒", 2},   {"Reach level 12", 7}};
  for (const auto& [text, ofSecondLine] : texts) {
    const TextLayout layout = LayOutText(text, {.align = TextAlign::LEFT, .wrap = MeasureText(text, {}).x - 1});
    EXPECT_EQ(layout.lines.size(), 2u) << text;
    EXPECT_EQ(std::ranges::count(layout.glyphs, 1u, &PlacedGlyph::line), ofSecondLine) << text;
  }
  const TextLayout narrow = LayOutText("w wieżyczkach", {.wrap = MeasureText("wieżyczkach", {}).x + 1});
  EXPECT_EQ(narrow.scale, 1);
  EXPECT_EQ(std::ranges::count(narrow.glyphs, 1u, &PlacedGlyph::line), 11) << "a word stays whole before that";
}

TEST(PaintedText, CentredLinesAreAboutEquallyLong) {
  const std::string text = "Restore 50% of their HP to heroes that have not died.";
  const float wrap = MeasureText(text, {}).x - 1;
  EXPECT_GT(MeasureText(text, {.align = TextAlign::LEFT, .wrap = wrap}).x, wrap * .85f);
  const Vec2 centred = MeasureText(text, {.wrap = wrap});
  EXPECT_LT(centred.x, wrap * .6f);
  EXPECT_FLOAT_EQ(centred.y, MeasureText("A\nB", {}).y);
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
  const TextLayout words = LayOutText("a line that is too long", {.most = 122});
  const TextLayout word = LayOutText("Sonderangebotswoche", {.most = 122});
  for (const TextLayout* layout : {&words, &word}) {
    EXPECT_LE(layout->size.x, 122.01f);
    EXPECT_GE(layout->lines.at(0).size, 21.99f);
  }
  EXPECT_EQ(words.lines.size(), 2u);
  EXPECT_EQ(word.lines.size(), 1u);
  const float usual = MeasureText("Gegenstände", {.size = 18}).x;
  const TextLayout narrow = LayOutText("Gegenstände", {.size = 18, .most = usual * .9f});
  EXPECT_EQ(narrow.glyphs.size(), 11u) << "narrow letters before it loses its end";
  EXPECT_LE(narrow.size.x, usual * .9f);
  for (const char* wide : {"Gegenstände", "ダンジョン"}) {
    const TextLayout whole = LayOutText(wide, {.size = 22, .most = MeasureText(wide, {.size = 22}).x * .72f});
    EXPECT_EQ(whole.lines.size(), 1u) << wide;
    EXPECT_EQ(whole.glyphs.size(), std::size_t(CountCharacters(wide))) << "smaller letters before it is taken apart";
  }
  for (const char* number : {"1,234,567,890", "Lv.123456789", "1,23\u00A0Mrd.", "1234万/5678万"})
    EXPECT_EQ(LayOutText(number, {.most = 50}).glyphs.size(), std::size_t(CountCharacters(number)))
        << "a number stays whole";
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

TEST(TextOrder, HebrewAndArabicRunFromRightToLeft) {
  const std::pair<const char*, const char*> lines[] = {{"שלום", "םולש"},
                                                       {"שלום 123 abc!", "!abc123םולש"},
                                                       {"abc שלום 123 def", "abc123םולשdef"},
                                                       {"(שלום) 🔥👨🏼‍🦱", "👨🔥)םולש("},
                                                       {"one\nשלום", "oneםולש"}};
  for (const auto& [typed, seen] : lines) EXPECT_EQ(AsSeen(typed), seen) << typed;
  // Arabic letters join, also with one of another colour.
  EXPECT_FLOAT_EQ(WidthOf("س<color=gold>لام</color>"), WidthOf("سلام"));
  EXPECT_LT(WidthOf("سلام"), WidthOf("س ل ا م") - 3 * WidthOf(" "));
}

TEST(TextOrder, ANameInASentenceKeepsItsPlaceBesideANumber) {
  struct {
    const char *sentence, *name, *seen;
  } const rows[] = {{"{0} dealt {1} damage", "שלום", "םולשdealt12damage"},
                    {"{0} dealt {1} damage", "محمد", "دمحمdealt12damage"},
                    {"{0} {1}", "שלום 3", "3םולש12"},
                    {"{1}. {0}", "محمد", "12.دمحم"},
                    {"{0} dealt {1} damage", "Ada", "Adadealt12damage"}};
  for (const auto& [sentence, name, seen] : rows) EXPECT_EQ(AsSeen(Localize(sentence, name, 12)), seen) << sentence;
  EXPECT_FLOAT_EQ(WidthOf(Localize("{0}", "محمد")), WidthOf("محمد"));
  EXPECT_EQ(Localize("{0} 12", "Zoë 👍 王"), "Zoë 👍 王 12") << "only what needs marks gets them";
}

TEST(TextOrder, ACursorFollowsTheWayOfItsScript) {
  const std::vector<float> hebrew = CursorPlaces("שלום"), mixed = CursorPlaces("ab של");
  EXPECT_TRUE(std::ranges::is_sorted(hebrew, std::greater()));
  EXPECT_NEAR(hebrew.back(), 0, .01f);
  EXPECT_FLOAT_EQ(mixed.back(), mixed[3]);  // both letters stand to the right of it
  EXPECT_GT(mixed[4], mixed[3]);
}

TEST(LineBreaks, ThaiLinesEndBetweenWords) {
  const std::string words[] = {"ประเทศ", "ไทย", "มี", "ภาษา", "ของ", "ตัวเอง"};
  std::string text = "Lv. ";
  std::vector<std::size_t> starts;
  for (const std::string& word : words) {
    if (&word != words) starts.push_back(text.size());
    text += word;
  }
  EXPECT_EQ(ThaiWordStarts(text), starts);
  EXPECT_EQ(ThaiWordStarts("มีเรลิก"), std::vector{std::string("มี").size()});  // a word of the game's own
}

TEST(LineBreaks, NoSignStandsAloneOnTheLastLine) {
  const std::string text = "ボスを倒すと宝箱から遺物が現れます";
  const TextLayout layout = LayOutText(text + "\n" + text, {.wrap = MeasureText(text, {}).x - 1});
  EXPECT_EQ(layout.lines.size(), 4u);
  EXPECT_GE(std::ranges::count(layout.glyphs, 1u, &PlacedGlyph::line), 4);
  EXPECT_GE(std::ranges::count(layout.glyphs, 3u, &PlacedGlyph::line), 4);
  const std::string full = ".....漢WWWWWWWWWW";
  const float wrap = MeasureText(full, {}).x + 1;
  EXPECT_LE(MeasureText(full + "漢字漢", {.wrap = wrap}).x, wrap) << "what comes with it must fit, too";
}

TEST(LineBreaks, JapaneseAndChineseLinesEndBetweenPhrases) {
  const std::vector<std::string> texts[] = {{"ダメージを", "受け取ると", "全ヒーローの", "攻撃力が", "上がります。"},
                                            {"造成", "伤害", "，", "持续", "2", "回合"}};
  for (const auto& phrases : texts) {
    std::string text;
    std::vector<std::size_t> starts;
    for (const std::string& phrase : phrases) starts.push_back(text.size()), text += phrase;
    EXPECT_EQ(PhraseStarts(text), starts) << text;
  }
  EXPECT_TRUE(PhraseStarts("게임 Attack ไทย").empty());
  const TextLayout tooLong = LayOutText("ワールドボスチケット", {.wrap = 60});
  EXPECT_GT(tooLong.lines.size(), 1u) << "what is too small to read breaks within a phrase";
}

TEST(LineBreaks, TextsWithWordMarksBreakAsWithout) {
  for (const char* language : {"4-Chinese", "5-Japanese", "11-Thai"}) {
    const std::string file = std::string("texts/") + language;
    int others = 0;
    for (const auto& [key, text] : ReadTextMap(ReadContent(file), ContentName(file))) {
      const std::string marked = WithWordMarks(text);
      for (const TextLook& look : {TextLook{.size = 24, .wrap = 260}, TextLook{.size = 24, .most = 150}})
        if (LineLengths(marked, look) != LineLengths(text, look))
          ++others, std::cout << language << " " << marked << "\n";
    }
    EXPECT_EQ(others, 0) << language;
  }
  const std::string typed = std::string("a") + std::string(kWordMark) + "b";
  std::vector<std::size_t> places;
  for (const TextCursor& cursor : TextCursors(typed, {.isPlain = true})) places.push_back(cursor.at);
  EXPECT_EQ(places, (std::vector<std::size_t>{0, 1, 5})) << "a cursor tells the bytes of the text as it was typed";
}
