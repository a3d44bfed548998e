// Where each glyph of a text stands: styles, lines, widths. Paints nothing.
#pragma once
#include "engine/paint/fonts.h"
#include "engine/paint/text_painter.h"

struct TextStyle {
  float size = 24;
  bool wide = false;                 // air between the letters, for capitals
  std::vector<Color> fill{Color()};  // from the top of the capitals to their foot
  float rim = 0, drop = 0;
  FIELDS(size, wide, fill, rim, drop)
};
const TextStyle& FindTextStyle(const std::string& name);  // throws for an unknown one

struct PlacedGlyph {
  Glyph glyph;
  Vec2 at;  // of its line's foot, from the text's place, y up
  float size = 0;
  std::size_t line = 0;
  std::optional<Color> color;  // instead of the style's fill
  bool isBold = false, isItalic = false;
  float width = 1;  // share of the usual one
};
struct TextLine {
  float foot = 0, size = 0;  // where its letters stand, and the size of most
};
struct TextLayout {
  std::vector<PlacedGlyph> glyphs;
  std::vector<TextLine> lines;
  std::vector<TextCursor> cursors;
  Vec2 size;
  float scale = 1;  // below 1: shrunk to fit, and so are rim and drop
};
TextLayout LayOutText(const std::string& text, const TextLook& look);
