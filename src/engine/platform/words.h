// Words of languages that put no blanks between them: the platform has lists of them.
#pragma once
#include <string_view>
#include <vector>

enum class WordsOf { THAI, CHINESE, JAPANESE };  // of Japanese whole phrases: ダメージを|与える

// The bytes at which they begin, in their order; none where the platform knows none.
std::vector<std::size_t> WordStarts(std::string_view text, WordsOf language);
