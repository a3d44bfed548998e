#include "engine/platform/words.h"

#include <cstdint>

extern "C" int FindWordStarts(const char* language, const char* text, int size, std::int32_t* starts);  // library.js

// The browser cuts Japanese into words, not phrases. So the game's own texts have a mark before each phrase.
std::vector<std::size_t> WordStarts(std::string_view text, WordsOf language) {
  constexpr std::string_view kMark = "\u200B";
  std::vector<std::size_t> found;
  for (std::size_t at = text.find(kMark); at != text.npos; at = text.find(kMark, at + 1))
    found.push_back(at + kMark.size());
  if (!found.empty()) return found;
  const char* name = language == WordsOf::THAI ? "th" : language == WordsOf::JAPANESE ? "ja" : "zh";
  std::vector<std::int32_t> starts(text.size());
  starts.resize(std::size_t(FindWordStarts(name, text.data(), int(text.size()), starts.data())));
  return {starts.begin(), starts.end()};
}
