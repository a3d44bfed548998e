#include "engine/paint/text_order.h"

#include <fribidi/fribidi.h>

#include "engine/base/utf8.h"

namespace {
constexpr char32_t kFirstEmoji = 0x1F300;

// Most texts have no such letter, and need no more than this look at them.
bool HasLettersFromRight(std::string_view text) {
  constexpr unsigned char kFirst = 0xD6;  // begins the characters from U+0580 on
  if (std::ranges::none_of(text, [](unsigned char byte) { return byte >= kFirst; })) return false;
  for (std::size_t at = 0; at < text.size();)
    if (FRIBIDI_IS_RTL(fribidi_get_bidi_type(NextCharacter(text, at)))) return true;
  return false;
}
}  // namespace

TextOrder::TextOrder(std::string_view text) {
  if (!HasLettersFromRight(text)) return;
  places.resize(text.size());
  std::vector<FriBidiChar> characters;
  std::vector<std::size_t> starts;
  for (std::size_t at = 0; at < text.size();) {
    characters.clear(), starts.clear();
    while (at < text.size() && (characters.empty() || characters.back() != '\n')) {
      starts.push_back(at);
      characters.push_back(NextCharacter(text, at));
    }
    const auto count = FriBidiStrIndex(characters.size());
    std::vector<FriBidiCharType> types(characters.size());
    std::vector<FriBidiBracketType> brackets(characters.size());
    std::vector<FriBidiLevel> levels(characters.size());
    FriBidiParType paragraph = FRIBIDI_PAR_WLTR;
    fribidi_get_bidi_types(characters.data(), count, types.data());
    for (std::size_t i = 0; i < characters.size(); ++i)  // the library takes newer emoji for letters
      if (characters[i] >= kFirstEmoji) types[i] = FRIBIDI_TYPE_ON;
    fribidi_get_bracket_types(characters.data(), count, types.data(), brackets.data());
    const bool isKnown =
        fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &paragraph, levels.data()) != 0;
    if (!isKnown) return;  // it lacks memory
    starts.push_back(at);
    for (std::size_t i = 0; i < characters.size(); ++i)
      std::fill(places.begin() + std::ptrdiff_t(starts[i]), places.begin() + std::ptrdiff_t(starts[i + 1]),
                Place{std::uint8_t(levels[i]), std::uint8_t(FRIBIDI_IS_RTL(paragraph) ? 1 : 0)});
  }
}

std::string KeptApart(std::string_view part) {
  if (!HasLettersFromRight(part)) return std::string(part);
  return "\u2068" + std::string(part) + "\u2069";
}

bool IsOrderMark(char32_t character) {
  return character == 0x061C || character == 0x200E || character == 0x200F ||
         (character >= 0x202A && character <= 0x202E) || (character >= 0x2066 && character <= 0x2069);
}
