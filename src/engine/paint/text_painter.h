// Painted text: letters with a gradient, an ink rim and a drop, in the styles of content/styles.json.
//   PaintedText gold = PaintText("<color=gold>12,345</color> <sprite=1>", {.style = "number", .most = 120}, density);
// Rich text knows <color=#FFC63F>, <color=gold>, <size=30>, <b>, <i>, <sprite=name>, their ends and "\n". What is no
// such tag shows as it stands. A text is placed by the middle of its capitals (of all its lines), not by its box.
// Lengths are in canvas units; a density is the number of pixels in one.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/color.h"
#include "engine/base/enums.h"
#include "engine/base/vec2.h"
#include "engine/paint/fonts.h"
#include "engine/paint/picture.h"

ENUM(TextAlign, LEFT, CENTER, RIGHT)

struct TextLook {
  std::string style = "label";
  float size = 0;              // 0: the style's own
  float least = 22;            // nobody reads smaller letters
  std::optional<Color> color;  // instead of the style's. Fade the finished picture, not this
  TextAlign align = TextAlign::CENTER;
  float wrap = 0;           // breaks lines at this width
  float most = 0;           // shrinks a text that is wider
  float lineHeight = 1.3f;  // share of the size
  bool isPlain = false;     // shows tags as they were typed: for names, chat and input
  Vec2 sight;               // a line longer than its window is painted from x to y only; {}: all of it
  int fonts = FontsVersion();
  bool operator==(const TextLook&) const = default;
};

struct PaintedText {
  int width = 0, height = 0;          // in pixels
  std::vector<std::uint32_t> pixels;  // for a texture, as Picture::ToTexture gives them
  float density = 1;                  // pixels in a canvas unit
  Vec2 origin;                        // the text's place, in pixels from the upper left corner
  Vec2 size;                          // without rim

  Picture ToPicture() const;
};
PaintedText PaintText(const std::string& text, const TextLook& look, float density);

// What PaintText would tell as `size`, without painting.
Vec2 MeasureText(const std::string& text, const TextLook& look);

// Where a cursor can stand: before each character and at the end, from the text's place, y up.
struct TextCursor {
  std::size_t at = 0;  // byte of the text
  Vec2 place;
};
std::vector<TextCursor> TextCursors(const std::string& text, const TextLook& look);
