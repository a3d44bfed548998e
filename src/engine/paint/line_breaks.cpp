#include "engine/paint/line_breaks.h"

#include <algorithm>
#include <string>

#include "engine/base/content_files.h"
#include "engine/base/utf8.h"
#include "engine/platform/words.h"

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

void KeepOwnWordsWhole(std::string_view text, Places& starts) {
  static const auto& own = *new auto(LoadContent<std::vector<std::string>>("whole_words"));
  for (const std::string& word : own)
    for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
      std::erase_if(starts, [&](std::size_t start) { return start > at && start < at + word.size(); });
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

Places ThaiWordStarts(std::string_view text, const Places& marks) {
  if (!HasOneOf(text, IsThai)) return {};
  if (!marks.empty()) return marks;
  Places found = WordStarts(text, WordsOf::THAI);
  KeepOwnWordsWhole(text, found);
  return found;
}

Places PhraseStarts(std::string_view text, const Places& marks) {
  const bool isJapanese = HasOneOf(text, IsKana);
  if (!isJapanese && !HasOneOf(text, IsHan)) return {};
  if (!marks.empty()) return marks;
  const Places words = WordStarts(text, isJapanese ? WordsOf::JAPANESE : WordsOf::CHINESE);
  Places found;
  char32_t before = 0;
  std::size_t placeBefore = 0;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t place = at;
    const char32_t character = NextCharacter(text, at);
    const bool followsPrefix =
        place > 0 && IsHan(before) && !found.empty() && found.back() == placeBefore;  // 全ヒーロー
    const bool begins = !isJapanese || (MayBeginJapanesePhrase(before, character) && !followsPrefix);
    if (begins && std::ranges::binary_search(words, place)) found.push_back(place);
    before = character, placeBefore = place;
  }
  KeepOwnWordsWhole(text, found);
  return found;
}
