#include "engine/platform/words.h"

#include <thai/thbrk.h>
#include <thai/thwbrk.h>
#include <unicode/ubrk.h>

#include <cstdint>
#include <string>

#include "engine/base/log.h"
#include "engine/base/utf8.h"

namespace {
bool IsThai(char32_t c) { return c >= 0x0E00 && c < 0x0E80; }

ThBrk* OpenThaiWords() {
  ThBrk* words = th_brk_new(nullptr);
  if (!words) Log("no list of Thai words: Thai lines break between phrases only");
  return words;
}

std::vector<std::size_t> ThaiWords(std::string_view text) {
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
  return found;
}

UBreakIterator* OpenWords(UBreakIteratorType type, const char* language) {
  UErrorCode error = U_ZERO_ERROR;
  UBreakIterator* words = ubrk_open(type, language, nullptr, 0, &error);
  if (U_SUCCESS(error)) return words;
  Log("no list of Chinese and Japanese words: their lines break anywhere");
  return nullptr;
}

std::vector<std::size_t> Boundaries(std::string_view text, UBreakIterator* words) {
  if (!words) return {};
  UErrorCode error = U_ZERO_ERROR;
  UText bytes = UTEXT_INITIALIZER;
  utext_openUTF8(&bytes, text.data(), std::int64_t(text.size()), &error);
  ubrk_setUText(words, &bytes, &error);
  std::vector<std::size_t> found;
  if (U_SUCCESS(error))
    for (int at = ubrk_first(words); at != UBRK_DONE; at = ubrk_next(words)) found.push_back(std::size_t(at));
  utext_close(&bytes);
  return found;
}
}  // namespace

std::vector<std::size_t> WordStarts(std::string_view text, WordsOf language) {
  static UBreakIterator* const chinese = OpenWords(UBRK_WORD, "zh");
  static UBreakIterator* const japanese = OpenWords(UBRK_LINE, "ja-u-lw-phrase");
  if (language == WordsOf::THAI) return ThaiWords(text);
  return Boundaries(text, language == WordsOf::JAPANESE ? japanese : chinese);
}
