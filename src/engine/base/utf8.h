// Texts are UTF-8. These walk over them character by character, whatever bytes they hold.
#pragma once
#include <string>
#include <string_view>

char32_t NextCharacter(std::string_view text, std::size_t& at);  // moves `at` on; a broken byte reads as U+FFFD
bool IsUtf8(std::string_view text);                              // no byte is broken
int CountCharacters(std::string_view text);
void AddCharacter(std::string& text, char32_t character);
bool ShowsNothing(std::string_view text);  // it is empty, or all spaces

// In capitals, as far as a script has them. Turkish has a second i.
std::string ToUpper(std::string_view text, bool isTurkish = false);
std::string ToLower(std::string name);  // only A to Z: files are named after enumerators
