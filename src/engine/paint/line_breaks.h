// Where a line may end.
#pragma once
#include <string_view>
#include <vector>

bool IsBlank(char32_t c);
bool IsDigit(char32_t c);
bool MayBreakBetween(char32_t before, char32_t after);

// Some languages have no blanks between their words. Both answer with bytes, in their order. A text that was marked
// where its words begin needs no list of them: `marks` are the places where the marks were taken out.
using Places = std::vector<std::size_t>;
constexpr std::string_view kWordMark = "\u200B";
Places ThaiWordStarts(std::string_view text, const Places& marks = {});  // where words within a Thai phrase begin
Places PhraseStarts(std::string_view text,
                    const Places& marks = {});  // of Japanese, ダメージを|与える, and Chinese; else none
