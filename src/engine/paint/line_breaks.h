// Where a line may end.
#pragma once
#include <string_view>
#include <vector>

bool IsBlank(char32_t c);
bool IsDigit(char32_t c);
bool MayBreakBetween(char32_t before, char32_t after);

// Some languages have no blanks between their words. Both answer with bytes, in their order.
std::vector<std::size_t> ThaiWordStarts(std::string_view text);  // where words within a Thai phrase begin
std::vector<std::size_t> PhraseStarts(std::string_view text);  // of Japanese, ダメージを|与える, and Chinese; else none
