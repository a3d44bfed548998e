#include "engine/paint/line_breaks.h"

#include <thai/thbrk.h>
#include <thai/thwbrk.h>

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

ThBrk* OpenThaiWords() {
  ThBrk* words = th_brk_new(nullptr);
  if (!words) Log("no list of Thai words: Thai lines break between phrases only");
  return words;
}

void KeepOwnWordsWhole(std::string_view text, std::vector<std::size_t>& starts) {
  static const auto& own = *new auto(LoadContent<std::vector<std::string>>("thai_words"));
  for (const std::string& word : own)
    for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
      std::erase_if(starts, [&](std::size_t start) { return start > at && start < at + word.size(); });
}
}  // namespace

bool IsBlank(char32_t c) { return c == ' ' || c == 0x3000 || (c >= 0x2000 && c <= 0x200B && c != 0x2007); }

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsBlank(after) || IsOneOf(after, U"!?:;%»")) return false;  // French has a blank before them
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
