#include "engine/paint/text_layout.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/content_files.h"
#include "engine/base/utf8.h"
#include "engine/paint/line_breaks.h"
#include "engine/paint/text_glyphs.h"
#include "engine/paint/text_markup.h"
#include "engine/paint/text_order.h"

namespace {
constexpr float kMiddleOfCapitals = .357f;  // above the foot of the line, as all these: shares of the size
constexpr float kBoldAdvance = .02f, kWideAdvance = .1f;
constexpr float kNarrowest = .84f;     // letters, before a text gets more lines
constexpr float kWholeWord = .82f;     // of the least size, before a word is broken or loses its end
constexpr char32_t kHardBlank = 0xA0;  // in numbers of some languages

// ---- a text as a row of signs
struct Sign {
  Glyph glyph;
  const TextPiece* piece = nullptr;
  std::size_t from = 0;
  char32_t character = 0;
  float size = 0, advance = 0;
  int level = 0;                // see text_order.h
  bool isFirst = false;         // of those that show one character
  bool beginsWord = false;      // without a blank before it
  bool isWithinPhrase = false;  // of Japanese or Chinese, whose lines could end anywhere

  bool IsPainted() const { return character >= 0x20 && !IsBlank(character); }
};

class Composer {
public:
  Composer(const TextLook& look)
      : look(look), style(FindTextStyle(look.style)), size(Readable(look.size > 0 ? look.size : style.size)) {}

  TextLayout Compose(std::vector<TextPiece> pieces) {
    const Places marks = TakeMarks(pieces);
    for (const TextPiece& piece : pieces) text += piece.sprite.empty() ? piece.text : kSprite;
    order = TextOrder(text);
    if (look.wrap > 0 || look.most > 0) words = ThaiWordStarts(text, marks), phrases = PhraseStarts(text, marks);
    std::size_t length = 0;
    for (const TextPiece& piece : pieces) {
      AddSigns(piece, length);
      length += piece.sprite.empty() ? piece.text.size() : kSprite.size();
    }
    const float wordScale = FitWords();
    BreakLines(look.wrap / wordScale);
    EvenLines(look.wrap / wordScale);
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
    for (TextCursor& cursor : layout.cursors)  // they tell the bytes of the text as it came
      cursor.at += kWordMark.size() * std::size_t(std::ranges::lower_bound(marks, cursor.at) - marks.begin());
    return std::move(layout);
  }

private:
  struct Line {
    std::size_t from = 0, to = 0;
  };
  struct Cluster {  // signs that are never taken apart
    std::size_t from = 0, to = 0;
    int level = 0;
    float left = 0, right = 0;
  };
  static constexpr std::string_view kSprite = "\uFFFC";  // stands for a picture

  const TextLook& look;
  const TextStyle& style;
  const float size;
  std::string text;  // of all pieces
  TextOrder order;
  Places words, phrases;
  std::vector<Sign> signs;
  std::vector<Line> lines;
  TextLayout layout;
  float letterWidth = 1;  // share of the usual one

  float Readable(float wanted) const { return std::max(wanted, look.least); }

  static Places TakeMarks(std::vector<TextPiece>& pieces) {
    Places found;
    std::size_t start = 0;
    for (TextPiece& piece : pieces) {
      for (std::size_t at = 0; (at = piece.text.find(kWordMark, at)) != piece.text.npos; found.push_back(start + at))
        piece.text.erase(at, kWordMark.size());
      start += piece.sprite.empty() ? piece.text.size() : kSprite.size();
    }
    return found;
  }

  void AddSigns(const TextPiece& piece, std::size_t start) {
    if (!piece.sprite.empty()) return AddSign(piece, SpriteGlyph(piece.sprite), start);
    const std::size_t end = start + piece.text.size();
    for (std::size_t from = start, to = start; from < end; from = to) {
      while (to < end && order.LevelAt(to) == order.LevelAt(from)) ++to;
      const TextPart part{from, to, IsFromRight(order.LevelAt(from))};
      for (const Glyph& glyph : ShapeText(text, part)) AddSign(piece, glyph, glyph.from);
    }
  }

  void AddSign(const TextPiece& piece, const Glyph& glyph, std::size_t from) {
    Sign sign{.glyph = glyph, .piece = &piece, .from = from, .level = order.LevelAt(from)};
    std::size_t at = from;
    sign.character = piece.sprite.empty() ? NextCharacter(text, at) : 0x1F000;
    sign.size = piece.size > 0 ? Readable(piece.size) : size;
    sign.isFirst = signs.empty() || signs.back().from != from;
    sign.beginsWord = std::ranges::binary_search(words, from);
    sign.isWithinPhrase = !phrases.empty() && !std::ranges::binary_search(phrases, from);
    const bool hasAir = glyph.advance > 0 && piece.sprite.empty() && !IsFromRight(sign.level);  // Arabic letters join
    const float air = hasAir ? (piece.isBold ? kBoldAdvance : 0) + (style.wide ? kWideAdvance : 0) : 0;
    sign.advance = sign.character < 0x20 ? 0 : (glyph.advance + air) * sign.size;
    if (piece.sprite.empty() ? !IsOrderMark(sign.character) : sign.advance > 0) signs.push_back(sign);
  }

  bool MayBreakBefore(std::size_t i) const {
    const Sign& sign = signs[i];
    const bool isTurkishRate = sign.character == '%' && i + 1 < signs.size() && IsDigit(signs[i + 1].character);
    const char32_t character = isTurkishRate ? '0' : sign.character;
    return i > 0 && sign.isFirst && (sign.beginsWord || MayBreakBetween(signs[i - 1].character, character)) &&
           !IsUnit(i);
  }

  bool MayBreakWellBefore(std::size_t i) const {
    return MayBreakBefore(i) && !signs[i].isWithinPhrase && !FollowsLoneLetter(i) && !PartsNumber(i);
  }

  // Polish and Russian rather end no line with "w" or "с". The "s" of "5 s" is none of them.
  bool FollowsLoneLetter(std::size_t i) const {
    if (i < 2 || !IsBlank(signs[i - 1].character)) return false;
    const char32_t letter = signs[i - 2].character, small = letter | 0x20;
    const bool isLetter = (small >= 'a' && small <= 'z') || (letter >= 0x410 && letter < 0x450);
    return isLetter && (i == 2 || signs[i - 3].character <= ' ') && !IsUnit(i - 2);
  }

  // "3 turns", "by stage 12.": a number stays with the word behind it. Where none follows, with the one before it.
  bool PartsNumber(std::size_t i) const {
    if (i < 2 || !IsBlank(signs[i - 1].character)) return false;
    if (IsDigit(signs[i - 2].character)) return signs[i].character > '@';
    std::size_t end = i;
    while (end < signs.size() && signs[end].character > ' ') ++end;
    const bool isNumber = IsDigit(signs[i].character) || (end > i + 1 && IsDigit(signs[i + 1].character));  // "+12"
    constexpr std::u32string_view kEnds = U".,;:!?)";
    const bool isLast =
        end == signs.size() || signs[end].character == '\n' || kEnds.find(signs[end - 1].character) != kEnds.npos;
    return isNumber && isLast;
  }

  // "12 s", "3% HP": a number and the one or two letters behind it stay together.
  bool IsUnit(std::size_t i) const {
    if (i < 2 || !IsBlank(signs[i - 1].character)) return false;
    const char32_t number = signs[i - 2].character;
    const auto ends = [&](std::size_t at) { return at >= signs.size() || signs[at].character <= '/'; };
    if (IsDigit(signs[i].character) || (!IsDigit(number) && number != '%')) return false;
    return ends(i + 1) ? number != '%' : ends(i + 2);  // "3% w wieży"
  }

  // By how much it has to shrink for `wrap` to break no word. One that would then be far too small to read does break.
  float FitWords() const {
    if (look.wrap <= 0 || look.isPlain) return 1;
    const float longest = LongestWord();
    if (longest <= look.wrap) return 1;
    const float scale = look.wrap / (longest + 1);  // with room for rounding
    return scale * size >= look.least * kWholeWord ? scale : 1;
  }

  float LongestWord() const {
    return Longest([this](std::size_t i) { return MayBreakBefore(i) && !signs[i].isWithinPhrase; });
  }

  // Of the parts between such places.
  float Longest(const auto& isPlace) const {
    float longest = 0, word = 0;
    for (std::size_t i = 0; i < signs.size(); ++i) {
      const Sign& sign = signs[i];
      if (isPlace(i) || sign.character == '\n') word = 0;
      word += sign.advance;
      if (sign.IsPainted()) longest = std::max(longest, word);
    }
    return longest;
  }

  // By how much it has to shrink to be no wider than `most`. What would be too small to read gets narrower letters. If
  // that isn't enough it gets more lines, and shrinks on if a word is still too long; at last that one loses its end.
  // Numbers only shrink, "Lv.64" and "1.23M" too: half a number would be a wrong one.
  float FitWidth(std::size_t length) {
    if (look.most <= 0 || Widest() <= look.most) return 1;
    const float least = look.least / size, room = look.most / least;
    if (Widest() <= room) return look.most / Widest();
    if (Widest() * kNarrowest <= room) {
      Narrow(room / Widest());
      return least;
    }
    if (look.isPlain) {
      Shorten(room, length);
    } else if (const float word = LongestWord(); word > room && word * kNarrowest * kWholeWord <= room) {
      Narrow(kNarrowest);
      BreakLines(std::max(room, word * letterWidth + 1));
      return std::min(least, look.most / Widest());
    } else if (HasLetters() && (lines.size() > 1 || CanBreak())) {
      BreakLines(room);
    } else if (HasLetters() && !HasDigits()) {
      Shorten(room, length);
    } else {
      return look.most / Widest();
    }
    return least;
  }

  void Narrow(float width) {
    letterWidth = std::floor(width * 64) / 64;  // few widths, so that most letters are found painted
    for (Sign& sign : signs) sign.advance *= letterWidth;
  }

  bool HasLetters() const {
    return std::ranges::any_of(signs,
                               [](const Sign& sign) { return sign.character > 'Z' && sign.character != kHardBlank; });
  }

  bool HasDigits() const {
    return std::ranges::any_of(signs, [](const Sign& sign) { return IsDigit(sign.character); });
  }

  bool CanBreak() const {
    for (std::size_t i = 0; i < signs.size(); ++i)
      if (MayBreakBefore(i)) return true;
    return false;
  }

  void Shorten(float room, std::size_t length) {
    static const TextPiece kDots{.text = "…"};
    text += kDots.text;
    AddSigns(kDots, length);
    while (signs.size() > 2 && Width({0, signs.size()}) > room) signs.erase(signs.end() - 2);
    lines = {{0, signs.size()}};
  }

  void BreakLines(float room) {
    lines.clear();
    std::size_t from = 0, mayBreak = 0, mayBreakBadly = 0;
    float width = 0;
    for (std::size_t i = 0; i < signs.size(); ++i) {
      const Sign& sign = signs[i];
      if (sign.character == '\n') {
        lines.push_back({from, i});
        FillLastLine(room);
        from = mayBreak = i + 1;
        width = 0;
        continue;
      }
      if (i > from && MayBreakBefore(i)) (MayBreakWellBefore(i) ? mayBreak : mayBreakBadly) = i;
      width += sign.advance;
      if (room <= 0 || width <= room || IsBlank(sign.character)) continue;
      std::size_t end = mayBreak > from ? mayBreak : mayBreakBadly;
      if (end <= from) end = i;  // a word that is too long breaks anywhere
      while (end > from && !signs[end].isFirst) --end;
      if (end == from) continue;
      lines.push_back({from, end});
      from = mayBreak = end;
      width = 0;
      for (std::size_t rest = end; rest <= i; ++rest) width += signs[rest].advance;
    }
    lines.push_back({from, signs.size()});
    FillLastLine(room);
  }

  // Centred lines are about equally long: no word stands alone below them.
  void EvenLines(float room) {
    if (look.align != TextAlign::CENTER || look.isPlain || room <= 0 || lines.size() < 2) return;
    constexpr int kSteps = 6;  // each halves what is left to try
    const std::size_t count = lines.size();
    const float longest = Longest([this](std::size_t i) { return MayBreakWellBefore(i); });
    float least = std::max(room / 2, longest), most = room;
    for (int step = 0; step < kSteps && least < most; ++step) {
      const float middle = (least + most) / 2;
      BreakLines(middle);
      (lines.size() > count ? least : most) = middle;
    }
    BreakLines(most);
  }

  // One or two signs look lost at the end of a Chinese or Japanese paragraph: some more come with them.
  void FillLastLine(float room) {
    constexpr std::size_t kFewest = 4;
    if (lines.size() < 2) return;
    Line &before = lines.at(lines.size() - 2), &last = lines.back();
    const bool isWithinWords = before.to == last.from && before.to > 0 && !IsBlank(signs[before.to - 1].character);
    if (!isWithinWords || last.to - last.from >= kFewest || before.to - before.from < 2 * kFewest) return;
    std::size_t from = last.to - kFewest;
    while (from > before.from && !MayBreakWellBefore(from)) --from;
    if (from > before.from + kFewest && Width({from, last.to}) <= room) before.to = last.from = from;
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
    const bool endsWithAir = end > line.from && style.wide && !IsFromRight(signs[end - 1].level);
    return endsWithAir ? width - kWideAdvance * letterWidth * signs[end - 1].size : width;
  }

  // What shows together, as it is read.
  std::vector<Cluster> ClustersOf(const Line& line, int paragraphLevel) const {
    std::vector<Cluster> clusters;
    for (std::size_t i = line.from; i < line.to; ++i) {
      if (clusters.empty() || signs[i].isFirst) clusters.push_back({i, i, signs[i].level});
      clusters.back().to = i + 1;
    }
    // Blanks at the end of a line stand there, whatever they follow.
    for (std::size_t i = clusters.size(); i-- > 0 && IsBlank(signs[clusters[i].from].character);)
      clusters[i].level = paragraphLevel;
    return clusters;
  }

  void Place(const Line& line, float middle) {
    const float width = Width(line), lineSize = SizeOf(line);
    const float foot = middle - kMiddleOfCapitals * lineSize;
    layout.lines.push_back({foot, lineSize});

    const int paragraphLevel = order.ParagraphLevelAt(line.from < signs.size() ? signs[line.from].from : text.size());
    float x = look.align == TextAlign::LEFT ? 0 : look.align == TextAlign::RIGHT ? -width : -width / 2;
    if (IsFromRight(paragraphLevel)) {
      if (look.align == TextAlign::LEFT) x = layout.size.x - width;  // lines begin below each other
      for (std::size_t i = line.from; i < line.to; ++i) x -= signs[i].advance;
      x += width;  // blanks at its end hang out
    }
    std::vector<Cluster> clusters = ClustersOf(line, paragraphLevel);
    for (const std::size_t next : FromLeftToRight(clusters)) {
      Cluster& cluster = clusters[next];
      cluster.left = x;
      for (std::size_t i = cluster.from; i < cluster.to; x += signs[i++].advance) Put(signs[i], {x, foot});
      cluster.right = x;
    }
    PlaceCursors(line, clusters, {x, middle});
  }

  void Put(const Sign& sign, Vec2 at) {
    if (!sign.IsPainted()) return;
    const Vec2 offset = sign.glyph.offset * Vec2{letterWidth, 1} * sign.size;
    layout.glyphs.push_back({sign.glyph, at + offset, sign.size, layout.lines.size() - 1, sign.piece->color,
                             sign.piece->isBold, sign.piece->isItalic, letterWidth});
  }

  // A cursor stands behind the character before it, on the side to which that one's script runs.
  void PlaceCursors(const Line& line, const std::vector<Cluster>& clusters, Vec2 at) {
    for (const Cluster& cluster : clusters) {
      const bool isFromRight = IsFromRight(cluster.level);
      if (&cluster == &clusters.front()) at.x = isFromRight ? cluster.right : cluster.left;
      layout.cursors.push_back({signs[cluster.from].from, at});
      at.x = isFromRight ? cluster.left : cluster.right;
    }
    const bool isLast = line.to == signs.size();
    const bool endsWithNewLine = !isLast && signs[line.to].character == '\n';
    if (isLast || endsWithNewLine) layout.cursors.push_back({isLast ? 0 : signs[line.to].from, at});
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
  return Composer(look).Compose(std::move(pieces));
}

Vec2 MeasureText(const std::string& text, const TextLook& look) { return LayOutText(text, look).size; }

std::vector<TextCursor> TextCursors(const std::string& text, const TextLook& look) {
  return LayOutText(text, look).cursors;
}
