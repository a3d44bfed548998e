#include "engine/platform/words.h"

#include <cstdint>

extern "C" int FindWordStarts(const char* language, const char* text, int size, std::int32_t* starts);  // library.js

// For what players write. Browsers know words of Japanese, no phrases, and other ones of Thai than the desktop, so all
// texts of the game's own are marked.
std::vector<std::size_t> WordStarts(std::string_view text, WordsOf language) {
  const char* name = language == WordsOf::THAI ? "th" : language == WordsOf::JAPANESE ? "ja" : "zh";
  std::vector<std::int32_t> starts(text.size());
  starts.resize(std::size_t(FindWordStarts(name, text.data(), int(text.size()), starts.data())));
  return {starts.begin(), starts.end()};
}
