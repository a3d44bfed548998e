// Where a line may end.
#pragma once
#include <string_view>
#include <vector>

bool IsBlank(char32_t c);
bool IsDigit(char32_t c);
bool MayBreakBetween(char32_t before, char32_t after);

// Thai has no blanks between its words: the bytes at which words within a Thai phrase begin, in their order.
std::vector<std::size_t> ThaiWordStarts(std::string_view text);
