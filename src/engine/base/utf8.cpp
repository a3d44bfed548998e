#include "engine/base/utf8.h"

#include <clocale>
#include <cwctype>

namespace {
constexpr char32_t kBroken = 0xFFFD;
}

char32_t NextCharacter(std::string_view text, std::size_t& at) {
  const auto byte = [&](std::size_t i) { return i < text.size() ? unsigned(static_cast<unsigned char>(text[i])) : 0u; };
  const unsigned first = byte(at++);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF5   ? 3
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xC2 && first < 0xE0 ? 1
                                                   : 0;
  if (!more) return kBroken;
  char32_t character = first & (0x3Fu >> more);
  for (int i = 0; i < more; ++i) {
    const unsigned next = byte(at + std::size_t(i));
    if ((next & 0xC0) != 0x80) return kBroken;
    character = character << 6 | (next & 0x3F);
  }
  const char32_t least = more == 3 ? 0x10000 : more == 2 ? 0x800 : 0x80;
  if (character < least || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) return kBroken;
  at += std::size_t(more);
  return character;
}

bool IsUtf8(std::string_view text) {
  for (std::size_t at = 0, next = 0; at < text.size(); at = next)
    if (NextCharacter(text, next) == kBroken && next == at + 1) return false;  // a whole U+FFFD has three bytes
  return true;
}

int CountCharacters(std::string_view text) {
  int count = 0;
  for (std::size_t at = 0; at < text.size(); ++count) NextCharacter(text, at);
  return count;
}

void AddCharacter(std::string& text, char32_t character) {
  const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  constexpr unsigned kFirst[] = {0, 0xC0, 0xE0, 0xF0};
  text += char(kFirst[more] | character >> 6 * more);
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (character >> 6 * i & 0x3F));
}

bool ShowsNothing(std::string_view text) {
  const auto isSpace = [](char32_t character) {
    return character <= U' ' || character == 0xA0 || (character >= 0x2000 && character <= 0x200F) ||
           character == 0x202F || character == 0x2060 || character == 0x3000 || character == 0xFEFF;
  };
  for (std::size_t at = 0; at < text.size();)
    if (!isSpace(NextCharacter(text, at))) return false;
  return true;
}

std::string ToUpper(std::string_view text, bool isTurkish) {
  static const locale_t anyLetters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::string upper;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t character = NextCharacter(text, at);
    if (isTurkish && character == U'i')
      upper += "\u0130";
    else if (character == U'\u00DF')
      upper += "SS";
    else
      AddCharacter(upper, char32_t(towupper_l(wint_t(character), anyLetters)));
  }
  return upper;
}

std::string ToLower(std::string name) {
  for (char& letter : name)
    if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
  return name;
}
