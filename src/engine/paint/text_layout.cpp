#include "engine/paint/text_layout.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/content_files.h"
#include "engine/base/utf8.h"
#include "engine/paint/text_glyphs.h"
#include "engine/paint/text_markup.h"

namespace {
constexpr float kMiddleOfCapitals = .357f;  // above the foot of the line, as all these: shares of the size
constexpr float kBoldAdvance = .02f, kWideAdvance = .1f;

// ---- where a line may end
constexpr char32_t kHardBlank = 0xA0;  // in numbers of some languages
bool IsBlank(char32_t c) { return c == ' ' || c == 0x3000 || (c >= 0x2000 && c <= 0x200B && c != 0x2007); }
bool IsOneOf(char32_t c, std::u32string_view list) { return list.find(c) != list.npos; }

// Chinese and Japanese have no blanks, and pictures need none.
bool StandsAlone(char32_t c) {
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFE0) || c >= 0x1F000;
}

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsBlank(after)) return false;
  if (IsBlank(before)) return true;
  if (StandsAlone(before) || StandsAlone(after))
    return !IsOneOf(before, U"（「『【〈《［｛([{“‘") &&
           !IsOneOf(after, U"、。，．・：；？！）」』】〉》］｝ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々…)]},.!?:;”’%");
  const bool isThai = before >= 0x0E00 && before < 0x0E80;
  return isThai && after >= 0x0E40 && after <= 0x0E44;  // these vowels begin a syllable
}

// ---- a text as a row of signs
struct Sign {
  Glyph glyph;
  const TextPiece* piece = nullptr;
  std::size_t from = 0;
  char32_t character = 0;
  float size = 0, advance = 0;
  bool isFirst = false;  // of those that show one character

  bool IsPainted() const { return character >= 0x20 && !IsBlank(character); }
};

class Composer {
public:
  Composer(const TextLook& look)
      : look(look), style(FindTextStyle(look.style)), size(Readable(look.size > 0 ? look.size : style.size)) {}

  TextLayout Compose(const std::vector<TextPiece>& pieces) {
    std::size_t length = 0;
    for (const TextPiece& piece : pieces) {
      AddSigns(piece, length);
      length += piece.text.size();
    }
    const float wordScale = FitWords();
    BreakLines(look.wrap / wordScale);
    const float scale = std::min(wordScale, FitWidth(length));
    layout.size.x = Widest();
    for (const Line& line : lines) layout.size.y += SizeOf(line) * look.lineHeight;
    float top = layout.size.y / 2;
    for (const Line& line : lines) {
      const float height = SizeOf(line) * look.lineHeight;
      Place(line, top - height / 2);
      top -= height;
    }
    layout.cursors.back().at = length;
    if (scale < 1) Shrink(scale);
    return std::move(layout);
  }

private:
  struct Line {
    std::size_t from = 0, to = 0;
  };
  const TextLook& look;
  const TextStyle& style;
  const float size;
  std::vector<Sign> signs;
  std::vector<Line> lines;
  TextLayout layout;

  float Readable(float wanted) const { return std::max(wanted, look.least); }

  void AddSigns(const TextPiece& piece, std::size_t start) {
    Sign sign;
    sign.piece = &piece;
    sign.size = piece.size > 0 ? Readable(piece.size) : size;
    if (!piece.sprite.empty()) {
      sign.glyph = SpriteGlyph(piece.sprite);
      sign.from = start, sign.character = 0x1F000, sign.advance = sign.glyph.advance * sign.size, sign.isFirst = true;
      if (sign.advance > 0) signs.push_back(sign);
      return;
    }
    for (const Glyph& glyph : ShapeText(piece.text)) {
      sign.glyph = glyph;
      sign.isFirst = signs.empty() || signs.back().from != start + glyph.from;
      sign.from = start + glyph.from;
      std::size_t at = glyph.from;
      sign.character = NextCharacter(piece.text, at);
      const float air = glyph.advance <= 0 ? 0 : (piece.isBold ? kBoldAdvance : 0) + (style.wide ? kWideAdvance : 0);
      sign.advance = sign.character < 0x20 ? 0 : (glyph.advance + air) * sign.size;
      signs.push_back(sign);
    }
  }

  // By how much it has to shrink for `wrap` to break no word. One that would then be too small to read does break.
  float FitWords() const {
    if (look.wrap <= 0 || look.isPlain) return 1;
    float longest = 0, word = 0;
    for (std::size_t i = 0; i < signs.size(); ++i) {
      const Sign& sign = signs[i];
      const bool beginsWord = i > 0 && sign.isFirst && MayBreakBetween(signs[i - 1].character, sign.character);
      if (beginsWord || sign.character == '\n') word = 0;
      word += sign.advance;
      if (sign.IsPainted()) longest = std::max(longest, word);
    }
    if (longest <= look.wrap) return 1;
    const float scale = look.wrap / (longest + 1);  // with room for rounding
    return scale * size >= look.least ? scale : 1;
  }

  // By how much it has to shrink to be no wider than `most`. What would be too small to read then gets more lines, and
  // a lone word loses its end. Numbers only shrink, "Lv.64" too: half a number would be a wrong one.
  float FitWidth(std::size_t length) {
    if (look.most <= 0 || Widest() <= look.most) return 1;
    const float least = look.least / size, room = look.most / least;
    if (Widest() <= room) return look.most / Widest();
    if (look.isPlain) {
      Shorten(room, length);
    } else if (HasLetters() && (lines.size() > 1 || CanBreak())) {
      BreakLines(room);
    } else if (HasLetters() && !IsDigit(signs.back().character)) {
      Shorten(room, length);
    } else {
      return look.most / Widest();
    }
    return least;
  }

  static bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
  bool HasLetters() const {
    return std::ranges::any_of(signs,
                               [](const Sign& sign) { return sign.character > 'Z' && sign.character != kHardBlank; });
  }

  bool CanBreak() const {
    const auto mayBreak = [](const Sign& a, const Sign& b) { return MayBreakBetween(a.character, b.character); };
    return std::ranges::adjacent_find(signs, mayBreak) != signs.end();
  }

  void Shorten(float room, std::size_t length) {
    static const TextPiece kDots{.text = "…"};
    AddSigns(kDots, length);
    while (signs.size() > 2 && Width({0, signs.size()}) > room) signs.erase(signs.end() - 2);
    lines = {{0, signs.size()}};
  }

  void BreakLines(float room) {
    lines.clear();
    std::size_t from = 0, mayBreak = 0;
    float width = 0;
    for (std::size_t i = 0; i < signs.size(); ++i) {
      const Sign& sign = signs[i];
      if (sign.character == '\n') {
        lines.push_back({from, i});
        from = mayBreak = i + 1;
        width = 0;
        continue;
      }
      if (i > from && sign.isFirst && MayBreakBetween(signs[i - 1].character, sign.character)) mayBreak = i;
      width += sign.advance;
      if (room <= 0 || width <= room || IsBlank(sign.character)) continue;
      std::size_t end = mayBreak > from ? mayBreak : i;  // a word that is too long breaks anywhere
      while (end > from && !signs[end].isFirst) --end;
      if (end == from) continue;
      lines.push_back({from, end});
      from = mayBreak = end;
      width = 0;
      for (std::size_t rest = end; rest <= i; ++rest) width += signs[rest].advance;
    }
    lines.push_back({from, signs.size()});
  }

  float SizeOf(const Line& line) const {
    float most = line.from == line.to ? size : 0;
    for (std::size_t i = line.from; i < line.to; ++i) most = std::max(most, signs[i].size);
    return most;
  }
  float Widest() const {
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, Width(line));
    return widest;
  }
  float Width(const Line& line) const {
    std::size_t end = line.to;
    const bool isWrapped = end < signs.size() && signs[end].character != '\n';
    while (isWrapped && end > line.from && IsBlank(signs[end - 1].character)) --end;
    float width = 0;
    for (std::size_t i = line.from; i < end; ++i) width += signs[i].advance;
    return end > line.from && style.wide ? width - kWideAdvance * signs[end - 1].size : width;
  }

  void Place(const Line& line, float middle) {
    const float width = Width(line), lineSize = SizeOf(line);
    float x = look.align == TextAlign::LEFT ? 0 : look.align == TextAlign::RIGHT ? -width : -width / 2;
    const float foot = middle - kMiddleOfCapitals * lineSize;
    layout.lines.push_back({foot, lineSize});
    for (std::size_t i = line.from; i < line.to; ++i) {
      const Sign& sign = signs[i];
      if (sign.isFirst) layout.cursors.push_back({sign.from, {x, middle}});
      if (sign.IsPainted())
        layout.glyphs.push_back({sign.glyph, Vec2{x, foot} + sign.glyph.offset * sign.size, sign.size,
                                 layout.lines.size() - 1, sign.piece->color, sign.piece->isBold, sign.piece->isItalic});
      x += sign.advance;
    }
    const bool isLast = line.to == signs.size();
    const bool endsWithNewLine = !isLast && signs[line.to].character == '\n';
    if (isLast || endsWithNewLine) layout.cursors.push_back({isLast ? 0 : signs[line.to].from, {x, middle}});
  }

  void Shrink(float scale) {
    layout.scale = scale;
    layout.size = layout.size * scale;
    for (PlacedGlyph& glyph : layout.glyphs) glyph.at = glyph.at * scale, glyph.size *= scale;
    for (TextLine& line : layout.lines) line.foot *= scale, line.size *= scale;
    for (TextCursor& cursor : layout.cursors) cursor.place = cursor.place * scale;
  }
};
}  // namespace

const TextStyle& FindTextStyle(const std::string& name) {
  static const auto& styles = *new auto(LoadContent<Dictionary<TextStyle>>("styles"));
  if (const TextStyle* style = styles.Find(name)) return *style;
  throw std::runtime_error("no text style \"" + name + "\"");
}

TextLayout LayOutText(const std::string& text, const TextLook& look) {
  std::vector<TextPiece> pieces;
  if (look.isPlain)
    pieces.push_back({.text = text});
  else
    pieces = ReadMarkup(text);
  return Composer(look).Compose(pieces);
}

Vec2 MeasureText(const std::string& text, const TextLook& look) { return LayOutText(text, look).size; }

std::vector<TextCursor> TextCursors(const std::string& text, const TextLook& look) {
  return LayOutText(text, look).cursors;
}
