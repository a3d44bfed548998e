#include "engine/paint/fonts.h"

#include <gtest/gtest.h>

TEST(Fonts, GiveOnePictureForAnEmojiHoweverItIsPutTogether) {
  for (const char* text : {"🔥", "❤️", "👨🏼‍🦱", "👩🏻‍🔬", "❤️‍🩹", "🇯🇵", "🐦‍⬛",
                           "🧙🏽‍♂️", "⚔️", "1️⃣"}) {
    const Picture& picture = EmojiGlyph(text);
    EXPECT_EQ(picture.Width(), 136) << text;
    EXPECT_EQ(picture.Height(), 128) << text;
  }
  for (const char* text : {"", "🔥🔥", "ab", "\xF0\x9F", "\U0001FBFF"}) EXPECT_EQ(EmojiGlyph(text).Width(), 0) << text;
}
