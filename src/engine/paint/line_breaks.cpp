#include "engine/paint/line_breaks.h"

#include <thai/thbrk.h>
#include <thai/thwbrk.h>
#include <unicode/ubrk.h>

#include <string>

#include "engine/base/content_files.h"
#include "engine/base/log.h"
#include "engine/base/utf8.h"

namespace {
bool IsOneOf(char32_t c, std::u32string_view list) { return list.find(c) != list.npos; }

// Chinese and Japanese have no blanks, and pictures need none.
bool StandsAlone(char32_t c) {
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFE0) || c >= 0x1F000;
}

bool IsThai(char32_t c) { return c >= 0x0E00 && c < 0x0E80; }
bool IsHiragana(char32_t c) { return c >= 0x3041 && c <= 0x3096; }
bool IsKana(char32_t c) { return IsHiragana(c) || (c >= 0x30A1 && c <= 0x30FC); }
bool IsHan(char32_t c) { return c >= 0x3400 && c < 0xA000; }

ThBrk* OpenThaiWords() {
  ThBrk* words = th_brk_new(nullptr);
  if (!words) Log("no list of Thai words: Thai lines break between phrases only");
  return words;
}

void KeepOwnWordsWhole(std::string_view text, std::vector<std::size_t>& starts) {
  static const auto& own = *new auto(LoadContent<std::vector<std::string>>("whole_words"));
  for (const std::string& word : own)
    for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
      std::erase_if(starts, [&](std::size_t start) { return start > at && start < at + word.size(); });
}

UBreakIterator* OpenWords(UBreakIteratorType type, const char* language) {
  UErrorCode error = U_ZERO_ERROR;
  UBreakIterator* words = ubrk_open(type, language, nullptr, 0, &error);
  if (U_SUCCESS(error)) return words;
  Log("no list of Chinese and Japanese words: their lines break anywhere");
  return nullptr;
}

bool HasOneOf(std::string_view text, bool (*isOfThese)(char32_t)) {
  for (std::size_t at = 0; at < text.size();)
    if (isOfThese(NextCharacter(text, at))) return true;
  return false;
}

// The list of words cuts 攻撃|力 and 回復|する, too.
bool MayBeginJapanesePhrase(char32_t before, char32_t first) {
  if (IsHiragana(first)) return IsHiragana(before) || IsBlank(before) || IsOneOf(before, U"、。！？：");
  return !IsHan(before) || !IsHan(first);
}
}  // namespace

bool IsBlank(char32_t c) { return c == ' ' || c == 0x3000 || (c >= 0x2000 && c <= 0x200B && c != 0x2007); }

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsBlank(after) || IsOneOf(after, U"!?:;%»/")) return false;  // French has a blank before them
  if (IsBlank(before)) return true;
  if (IsDigit(before) && StandsAlone(after)) return false;  // a number keeps its unit: 5秒
  return (StandsAlone(before) || StandsAlone(after)) && !IsOneOf(before, U"（「『【〈《［｛([{“‘") &&
         !IsOneOf(after, U"、。，．・：；？！）」』】〉》］｝ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々…)]},.”’");
}

std::vector<std::size_t> ThaiWordStarts(std::string_view text) {
  std::vector<std::size_t> found;
  std::wstring phrase;
  std::vector<std::size_t> places;  // of its characters
  const auto endPhrase = [&] {
    static ThBrk* const words = OpenThaiWords();
    std::vector<int> breaks(phrase.size());
    const int count =
        words && !phrase.empty() ? th_brk_wc_find_breaks(words, phrase.c_str(), breaks.data(), breaks.size()) : 0;
    for (int i = 0; i < count; ++i) found.push_back(places[std::size_t(breaks[std::size_t(i)])]);
    phrase.clear(), places.clear();
  };
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t place = at;
    const char32_t character = NextCharacter(text, at);
    if (IsThai(character))
      phrase += wchar_t(character), places.push_back(place);
    else if (!phrase.empty())
      endPhrase();
  }
  if (!phrase.empty()) endPhrase();
  if (!found.empty()) KeepOwnWordsWhole(text, found);
  return found;
}

std::vector<std::size_t> PhraseStarts(std::string_view text) {
  static UBreakIterator* const chinese = OpenWords(UBRK_WORD, "zh");
  static UBreakIterator* const japanese = OpenWords(UBRK_LINE, "ja-u-lw-phrase");
  const bool isJapanese = HasOneOf(text, IsKana);
  UBreakIterator* const words = isJapanese ? japanese : HasOneOf(text, IsHan) ? chinese : nullptr;
  if (!words) return {};
  UErrorCode error = U_ZERO_ERROR;
  UText bytes = UTEXT_INITIALIZER;
  utext_openUTF8(&bytes, text.data(), std::int64_t(text.size()), &error);
  ubrk_setUText(words, &bytes, &error);
  std::vector<std::size_t> found;
  char32_t before = 0;
  std::size_t placeBefore = 0;
  for (std::size_t at = 0; U_SUCCESS(error) && at < text.size();) {
    const std::size_t place = at;
    const char32_t character = NextCharacter(text, at);
    const bool followsPrefix =
        place > 0 && IsHan(before) && !found.empty() && found.back() == placeBefore;  // 全ヒーロー
    const bool begins = !isJapanese || (MayBeginJapanesePhrase(before, character) && !followsPrefix);
    if (begins && ubrk_isBoundary(words, std::int32_t(place))) found.push_back(place);
    before = character, placeBefore = place;
  }
  utext_close(&bytes);
  KeepOwnWordsWhole(text, found);
  return found;
}
