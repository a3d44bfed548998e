// Texts are UTF-8. These walk over them character by character, whatever bytes they hold.
#pragma once
#include <string_view>

char32_t NextCharacter(std::string_view text, std::size_t& at);  // moves `at` on; a broken byte reads as U+FFFD
int CountCharacters(std::string_view text);
