// Where fonts are fetched only when a text needs them, they come with AddFont. The name of later_ja.otf says whose
// texts it writes before all others.
#pragma once
#include <string>
#include <string_view>

// For a character that no font has, or a picture like 👩🏽‍💻 that none has as a whole. True: it will come.
bool AskForFont(std::string_view sign, const std::string& language);

// Texts are in this language from now on.
void PrepareFonts(const std::string& language);
