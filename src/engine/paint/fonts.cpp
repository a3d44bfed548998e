#include "engine/paint/fonts.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_BITMAP_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>

#include "engine/base/content_files.h"
#include "engine/base/log.h"
#include "engine/base/recent.h"
#include "engine/base/utf8.h"
#include "engine/paint/text_order.h"
#include "engine/platform/more_fonts.h"

namespace {
// Each row is one alphabet: the files that can write it, the best first. Rows are asked in this order.
struct FontRow {
  std::string what;
  std::vector<std::string> files;
  bool isNeeded = true;  // missing it is worth a word
  std::string language;  // whose way to write it has; none: any
};
std::vector<FontRow>& FontRows() {
  static auto& rows = *new std::vector<FontRow>{
      {"text",
       {"NotoSans-Bold.ttf", "NotoSans-Regular.ttf", "Roboto-Bold.ttf", "DejaVuSans-Bold.ttf", "DejaVuSans.ttf"}},
      {"emoji", {"NotoColorEmoji.ttf"}},
      {"Thai", {"NotoSansThai-Bold.ttf", "NotoSansThai-Regular.ttf"}},
      {"Chinese, Japanese and Korean",
       {"NotoSansCJK-Bold.ttc", "NotoSansCJK-Regular.ttc", "DroidSansFallbackFull.ttf"}},
      {"Arabic", {"NotoSansArabic-Bold.ttf", "NotoSansArabic-Regular.ttf"}, false},
      {"Hebrew", {"NotoSansHebrew-Bold.ttf", "NotoSansHebrew-Regular.ttf"}, false},
      {"Devanagari", {"NotoSansDevanagari-Bold.ttf", "NotoSansDevanagari-Regular.ttf"}, false},
      {"Bengali", {"NotoSansBengali-Bold.ttf", "NotoSansBengali-Regular.ttf"}, false},
      {"symbols", {"NotoSansSymbols-Bold.ttf", "NotoSansSymbols2-Regular.ttf"}, false},
  };
  return rows;
}
constexpr int kTextFont = 0, kEmojiFont = 1;

class Font {
public:
  Font(FT_Face face, hb_font_t* shaper) : face(face), shaper(shaper) {}
  Font(const Font&) = delete;
  ~Font() {
    hb_font_destroy(shaper);
    FT_Done_Face(face);
  }
  bool Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper, character, &glyph);
  }
  bool IsColored() const { return !FT_IS_SCALABLE(face); }

  FT_Face face;
  hb_font_t* shaper;
};

std::vector<std::string> UsualFolders() {
  return {ContentFolder() + "/fonts",       "/usr/share/fonts/truetype/noto",
          "/usr/share/fonts/opentype/noto", "/usr/share/fonts/truetype/dejavu",
          "/usr/share/fonts/noto",          "/usr/share/fonts/noto-cjk",
          "/usr/share/fonts/google-noto",   "/system/fonts"};
}

class FontShelf {
public:
  std::vector<std::string> folders = UsualFolders();
  hb_language_t language = hb_language_from_string("en", -1);
  int version = 0;
  RecentCache<std::string, Picture> emoji{8 << 20};

  const Font* At(int row) {
    Place& place = places.at(std::size_t(row));
    if (!place.isTried) {
      place.isTried = true;
      place.font = OpenFirst(FontRows()[std::size_t(row)]);
    }
    return place.font.get();
  }
  void Add(FontRow row) {
    FontRows().push_back(std::move(row));
    places.emplace_back();
    ++version;
  }
  void CloseAll() {
    places = std::vector<Place>(FontRows().size());
    emoji.Clear();
    ++version;
  }

private:
  struct Place {
    bool isTried = false;
    std::unique_ptr<Font> font;
  };
  std::vector<Place> places{FontRows().size()};
  FT_Library library = nullptr;

  std::unique_ptr<Font> OpenFirst(const FontRow& row) {
    for (const std::string& file : row.files)
      for (const std::string& folder : folders)
        if (std::unique_ptr<Font> font = Open(folder + "/" + file)) {
          if (file != row.files.front() && row.isNeeded) Log("no " + row.files.front() + ", using " + file);
          return font;
        }
    if (row.isNeeded) Log("no font for " + row.what + " (" + row.files.front() + ")");
    return nullptr;
  }
  std::unique_ptr<Font> Open(const std::string& path) {
    std::error_code ignored;
    if (!std::filesystem::exists(path, ignored)) return nullptr;
    if (!library && FT_Init_FreeType(&library)) return nullptr;
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face)) return nullptr;
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    hb_face_t* tables = hb_face_create(file, 0);
    hb_blob_destroy(file);
    hb_font_t* shaper = hb_font_create(tables);
    hb_face_destroy(tables);
    return std::make_unique<Font>(face, shaper);
  }
};

FontShelf& Shelf() {
  static auto& shelf = *new FontShelf;
  return shelf;
}

// ---- which font writes which sign
constexpr char32_t kJoiner = 0x200D, kAsPicture = 0xFE0F;

bool BelongsToTheOneBefore(char32_t c) {  // accents, joiners, skin tones and other things that change a character
  if (c == kJoiner || (c >= 0xFE00 && c <= 0xFE0F) || c == 0x20E3 || IsOrderMark(c)) return true;
  if ((c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F)) return true;
  const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
  return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
         kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}
bool IsFlagLetter(char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }
bool IsSymbol(char32_t c) { return c >= 0x2190; }  // letters that a joiner joins lie below

// A character with all that changes it and is joined to it: é, 1️⃣, 👩🏽‍💻, and both letters of a flag.
std::string_view SignAt(std::string_view text, std::size_t from) {
  std::size_t end = from;
  char32_t last = NextCharacter(text, end);
  bool isFlag = false;
  for (std::size_t at = end; at < text.size(); end = at) {
    const char32_t next = NextCharacter(text, at);
    const bool endsFlag = !isFlag && IsFlagLetter(last) && IsFlagLetter(next);
    if (!BelongsToTheOneBefore(next) && !(last == kJoiner && IsSymbol(next)) && !endsFlag) break;
    isFlag |= endsFlag;
    last = next;
  }
  return text.substr(from, end - from);
}

struct Run {
  int font = 0;
  std::size_t from = 0, to = 0;
  bool isBlank = false;
};
void ShapeRun(std::string_view text, const Run& run, bool isFromRight, std::vector<Glyph>& line);

// England's flag is a black one with letters that nobody sees: a font without them would show the black one.
bool HasEach(const Font& font, std::string_view sign) {
  for (std::size_t at = 0; at < sign.size();) {
    const char32_t character = NextCharacter(sign, at);
    const bool tellsOnlyHow =
        character == kJoiner || (character >= 0xFE00 && character <= 0xFE0F) || IsOrderMark(character);
    if (!tellsOnlyHow && !font.Has(character)) return false;
  }
  return true;
}

// The glyph if this font shows all of the text as one picture, else 0.
unsigned OnePicture(int font, std::string_view text) {
  std::vector<Glyph> glyphs;
  ShapeRun(text, {font, 0, text.size()}, false, glyphs);
  std::erase_if(glyphs,
                [](const Glyph& glyph) { return glyph.advance == 0; });  // what only told how to show the others
  return glyphs.size() == 1 ? glyphs[0].index : 0;
}

// The first one that is wanted, those of the player's language before all others; -1 if there is none.
int FirstFont(const auto& isWanted) {
  const std::string language = hb_language_to_string(Shelf().language);
  for (const bool isOwn : {true, false})
    for (int row = 0; row < int(FontRows().size()); ++row)
      if ((FontRows()[std::size_t(row)].language == language) == isOwn)
        if (const Font* font = Shelf().At(row); font && isWanted(row, *font)) return row;
  return -1;
}

struct Writer {
  int font = kTextFont;
  bool isWhole = true;  // else a font is on its way that has the sign as one picture: it shows its first part till then
  bool isBlank = false;  // until that font has come: no other has any of it
};
// A font may have a hand and a skin tone, and yet not the hand of that tone. So what a picture is made of is tried as a
// whole.
Writer WriterOf(std::string_view sign) {
  std::size_t at = 0;
  const char32_t character = NextCharacter(sign, at);
  const bool isLone = at == sign.size(), wantsColor = !isLone && NextCharacter(sign, at) == kAsPicture;
  if ((character < 0x80 && !wantsColor) || IsOrderMark(character)) return {};
  const auto has = [&](int, const Font& font) { return font.Has(character); };
  const auto hasInColor = [&](int, const Font& font) { return font.IsColored() && font.Has(character); };
  int best = wantsColor ? FirstFont(hasInColor) : -1;
  if (best < 0) best = FirstFont(has);
  const bool isPicture = wantsColor || (best >= 0 && Shelf().At(best)->IsColored());
  if (best >= 0 && (isLone || !isPicture)) return {best};
  if (isPicture) {
    const auto hasAll = [&](int row, const Font& font) {
      return font.IsColored() && HasEach(font, sign) && OnePicture(row, sign) > 0;
    };
    if (const int whole = FirstFont(hasAll); whole >= 0) return {whole};
  }
  const bool comes = AskForFont(sign, hb_language_to_string(Shelf().language));
  return {std::max(best, kTextFont), !comes, comes && best < 0};
}

std::vector<Run> RunsOf(std::string_view text, std::size_t start) {
  std::vector<Run> runs;
  for (std::size_t at = start; at < text.size();) {
    const std::string_view sign = SignAt(text, at);
    const Writer writer = WriterOf(sign);
    const bool goesOn = !runs.empty() && runs.back().font == writer.font && runs.back().to == at &&
                        runs.back().isBlank == writer.isBlank;
    if (!goesOn) runs.push_back({writer.font, at, at, writer.isBlank});
    std::size_t shown = at;
    NextCharacter(text, shown);
    at += sign.size();
    runs.back().to = writer.isWhole ? at : shown;
  }
  return runs;
}

void ShapeRun(std::string_view text, const Run& run, bool isFromRight, std::vector<Glyph>& line) {
  const Font* font = Shelf().At(run.font);
  if (!font) return;
  isFromRight &= !font->IsColored();
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(run.from), int(run.to - run.from));
  hb_buffer_set_language(buffer, Shelf().language);
  hb_buffer_set_direction(buffer, isFromRight ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer);
  const hb_feature_t apart{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)};  // a cursor may stand within "ffl"
  hb_shape(font->shaper, buffer, &apart, run.font == kTextFont ? 1 : 0);
  if (isFromRight) hb_buffer_reverse_clusters(buffer);  // it gives all signs from left to right

  unsigned count = 0;
  const hb_glyph_info_t* signs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  const float unit = 1 / float(hb_face_get_upem(hb_font_get_face(font->shaper)));
  const unsigned space = run.isBlank ? FT_Get_Char_Index(font->face, ' ') : 0;
  for (unsigned i = 0; i < count; ++i)
    line.push_back({run.font, run.isBlank ? space : signs[i].codepoint, signs[i].cluster,
                    Vec2{float(places[i].x_offset), float(places[i].y_offset)} * unit,
                    float(places[i].x_advance) * unit});
}

// ---- painting
Picture FromBitmap(const FT_Bitmap& bitmap) {
  Picture picture(int(bitmap.width), int(bitmap.rows));
  for (int y = 0; y < picture.Height(); ++y) {
    const unsigned char* row = bitmap.buffer + y * bitmap.pitch;
    for (int x = 0; x < picture.Width(); ++x) {
      if (bitmap.pixel_mode == FT_PIXEL_MODE_BGRA) {  // premultiplied, as ours
        const unsigned char* from = row + 4 * x;
        picture.At(x, y) = Pixel{float(from[2]), float(from[1]), float(from[0]), float(from[3])} * (1 / 255.f);
      } else {
        picture.At(x, y) = Pixel{1, 1, 1, 1} * (float(row[x]) / 255);
      }
    }
  }
  return picture;
}

GlyphPicture PaintColored(FT_Face face, unsigned index) {  // these come in one size only
  if (FT_Select_Size(face, 0) || FT_Load_Glyph(face, index, FT_LOAD_COLOR | FT_LOAD_RENDER)) return {};
  return {FromBitmap(face->glyph->bitmap), float(face->size->metrics.y_ppem), float(face->glyph->bitmap_left),
          float(face->glyph->bitmap_top)};
}

GlyphPicture PaintOutline(FT_Face face, unsigned index, const GlyphLook& look) {
  const auto size = FT_F26Dot6(std::lround(look.size * 64));
  const auto width = FT_F26Dot6(std::lround(look.size * look.width * 64));
  if (FT_Set_Char_Size(face, width, size, 72, 72) || FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING)) return {};
  FT_GlyphSlot slot = face->glyph;
  const FT_Matrix slant{0x10000, 0x3400, 0, 0x10000};
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    const FT_Pos thicker = look.isBold ? size / 24 : 0;
    FT_Outline_Embolden(&slot->outline, thicker);  // to the right and up, so the half of it goes back
    if (look.isItalic) FT_Outline_Transform(&slot->outline, &slant);
    FT_Outline_Translate(&slot->outline, FT_Pos(look.shift * 64) - thicker / 2, -thicker / 2);
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
  return {FromBitmap(slot->bitmap), 0, float(slot->bitmap_left), float(slot->bitmap_top)};
}

Picture FindEmoji(const std::string& text) {
  const Font* font = Shelf().At(kEmojiFont);
  if (!font) return {};
  const unsigned glyph = OnePicture(kEmojiFont, text);
  return glyph > 0 ? PaintColored(font->face, glyph).picture : Picture();
}
}  // namespace

const Picture& EmojiGlyph(const std::string& text) {
  if (const Picture* known = Shelf().emoji.Find(text)) return *known;
  Picture picture = FindEmoji(text);
  const std::size_t bytes = picture.Pixels().size() * sizeof(Pixel) + 100;
  return Shelf().emoji.Add(text, std::move(picture), bytes);
}

std::string EmojiFontVersion() {
  const Font* font = Shelf().At(kEmojiFont);
  const void* head = font ? FT_Get_Sfnt_Table(font->face, FT_SFNT_HEAD) : nullptr;
  return head ? std::to_string(static_cast<const TT_Header*>(head)->CheckSum_Adjust) : "";
}

std::vector<Glyph> ShapeText(std::string_view text, TextPart part) {
  std::vector<Glyph> line;
  for (const Run& run : RunsOf(text.substr(0, part.to), part.from)) ShapeRun(text, run, part.isFromRight, line);
  return line;
}

GlyphPicture PaintGlyph(const Glyph& glyph, const GlyphLook& look) {
  const Font* font = Shelf().At(glyph.font);
  if (!font) return {};
  return font->IsColored() ? PaintColored(font->face, glyph.index) : PaintOutline(font->face, glyph.index, look);
}

void SetTextLanguage(const std::string& code) {
  Shelf().language = hb_language_from_string(code.c_str(), -1);
  PrepareFonts(code);
}

void AddFont(const std::string& file) {
  const std::size_t from = file.find('_') + 1;  // later_ja.otf, later_ja_2.otf
  const std::string language = file.substr(from, file.find_first_of("_.", from) - from);
  Shelf().Add({.what = file, .files = {file}, .language = language});
}
int FontsVersion() { return Shelf().version; }

void SetFontFolders(std::vector<std::string> folders) {
  Shelf().CloseAll();
  Shelf().folders = folders.empty() ? UsualFolders() : std::move(folders);
}
