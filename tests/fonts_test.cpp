/*
 * Asks the fonts for pictures of emoji and for the glyphs of shaped text.
 */
#include "engine/paint/fonts.h"

#include <gtest/gtest.h>

TEST(Fonts, GiveOnePictureForAnEmojiHoweverItIsPutTogether) {
  for (const char* text : {"🔥", "❤️", "👨🏼‍🦱", "👩🏻‍🔬", "❤️‍🩹", "🇯🇵", "🐦‍⬛",
                           "🧙🏽‍♂️", "⚔️", "1️⃣"}) {
    const Picture& picture = EmojiGlyph(text);
    EXPECT_EQ(picture.Width(), 136) << text;
    EXPECT_EQ(picture.Height(), 128) << text;
  }
  // Whatever is not exactly one emoji, such as two of them or a character cut short, gives an
  // empty picture.
  for (const char* text : {"", "🔥🔥", "ab", "\xF0\x9F", "\U0001FBFF"}) EXPECT_EQ(EmojiGlyph(text).Width(), 0) << text;
}

TEST(Fonts, WriteChineseAndJapaneseInTheirOwnWay) {
  SetTextLanguage("ja");
  const unsigned japanese = ShapeText("骨").at(0).index;
  SetTextLanguage("zh");
  EXPECT_NE(ShapeText("骨").at(0).index, japanese);
  // The language is set for the whole program, so it is put back.
  SetTextLanguage("en");
}
