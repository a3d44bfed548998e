// The one place that opens fonts: emoji for painted sprites, lines of glyphs for painted text. The font is chosen
// character by character. A font that the machine lacks is said once, and the next best is used.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/vec2.h"
#include "engine/paint/picture.h"

// An emoji, 136 x 128 pixels; empty if no font has this text as one picture. Use it at once: it may be forgotten when
// others are asked for.
const Picture& EmojiGlyph(const std::string& text);
std::string EmojiFontVersion();  // another one may draw other pictures

// A sign of a font and its place on a line. Lengths are shares of the font size, y up.
struct Glyph {
  int font = 0;
  unsigned index = 0;    // within its font
  std::size_t from = 0;  // the byte of the text at which the characters that it shows begin
  Vec2 offset;           // from where the line has come to
  float advance = 0;     // how far the line goes on
};
// A part of a text. Letters also look at their neighbours outside of it: Arabic ones join them.
struct TextPart {
  std::size_t from = 0, to = std::string_view::npos;
  bool isFromRight = false;  // runs from right to left
};
// Characters come as they are read, the signs of one character from left to right.
std::vector<Glyph> ShapeText(std::string_view text, TextPart part = {});

struct GlyphLook {
  float size = 0;   // in pixels
  float shift = 0;  // to the right, in pixels, below 1
  bool isBold = false, isItalic = false;
  float width = 1;  // share of the usual one
};
struct GlyphPicture {
  Picture picture;          // white, or in its own colours
  float ownSize = 0;        // colour glyphs come in one size, whatever was asked for; 0 for all others
  float left = 0, top = 0;  // from the line's point to the picture's upper left corner, in pixels, y up
};
GlyphPicture PaintGlyph(const Glyph& glyph, const GlyphLook& look);

// Chinese, Japanese and Korean write some characters differently: "zh", "ja", "ko".
void SetTextLanguage(const std::string& code);

// One that has come later, for texts that the others can't write. They are painted anew: the version has changed.
void AddFont(const std::string& file);
int FontsVersion();

// Where fonts are looked for, instead of the system's usual folders (none: these again). Call it before the first text:
// what is painted stays as it is.
void SetFontFolders(std::vector<std::string> folders);
