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

// ---- which font writes which character
bool BelongsToTheOneBefore(char32_t c) {  // accents, joiners, skin tones and other things that change a character
  if (c == 0x200D || (c >= 0xFE00 && c <= 0xFE0F) || c == 0x20E3 || IsOrderMark(c)) return true;
  if ((c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F)) return true;
  const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
  return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
         kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}

int FontFor(char32_t character, char32_t next) {
  if ((character < 0x80 && next != 0xFE0F) || IsOrderMark(character)) return kTextFont;
  const auto has = [&](int row) {
    const Font* font = Shelf().At(row);
    return font && font->Has(character);
  };
  const bool wantsColor = next == 0xFE0F;  // "show the one before as a picture"
  if (wantsColor && has(kEmojiFont)) return kEmojiFont;
  for (int row = 0; row < int(FontRows().size()); ++row)
    if (has(row)) return row;
  AskForFont(character, hb_language_to_string(Shelf().language));
  return kTextFont;
}

struct Run {
  int font = 0;
  std::size_t from = 0, to = 0;
};
std::vector<Run> RunsOf(std::string_view text, std::size_t start) {
  std::vector<Run> runs;
  bool isJoined = false;  // to the character before by a joiner, as in a family
  for (std::size_t at = start; at < text.size();) {
    const std::size_t from = at;
    const char32_t character = NextCharacter(text, at);
    std::size_t ahead = at;
    const char32_t next = ahead < text.size() ? NextCharacter(text, ahead) : 0;
    const bool staysInRun =
        !runs.empty() && (BelongsToTheOneBefore(character) || (isJoined && runs.back().font == kEmojiFont));
    const int font = staysInRun ? runs.back().font : FontFor(character, next);
    if (runs.empty() || runs.back().font != font) runs.push_back({font, from, from});
    runs.back().to = at;
    isJoined = character == 0x200D;
  }
  return runs;
}

void ShapeRun(std::string_view text, const Run& run, bool isFromRight, std::vector<Glyph>& line) {
  const Font* font = Shelf().At(run.font);
  if (!font) return;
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
  for (unsigned i = 0; i < count; ++i)
    line.push_back({run.font, signs[i].codepoint, signs[i].cluster,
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
  std::vector<Glyph> glyphs;
  ShapeRun(text, {kEmojiFont, 0, text.size()}, false, glyphs);
  std::erase_if(glyphs,
                [](const Glyph& glyph) { return glyph.advance == 0; });  // what only told how to show the others
  if (glyphs.size() != 1 || glyphs[0].index == 0) return {};
  return PaintColored(font->face, glyphs[0].index).picture;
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
  for (const Run& run : RunsOf(text.substr(0, part.to), part.from))
    ShapeRun(text, run, part.isFromRight && run.font != kEmojiFont, line);
  return line;
}

GlyphPicture PaintGlyph(const Glyph& glyph, const GlyphLook& look) {
  const Font* font = Shelf().At(glyph.font);
  if (!font) return {};
  return FT_IS_SCALABLE(font->face) ? PaintOutline(font->face, glyph.index, look)
                                    : PaintColored(font->face, glyph.index);
}

void SetTextLanguage(const std::string& code) { Shelf().language = hb_language_from_string(code.c_str(), -1); }

void AddFont(const std::string& file) {
  FontRows().push_back({file, {file}});
  Shelf().CloseAll();
}
int FontsVersion() { return Shelf().version; }

void SetFontFolders(std::vector<std::string> folders) {
  Shelf().CloseAll();
  Shelf().folders = folders.empty() ? UsualFolders() : std::move(folders);
}
