#pragma once
#include <string>

// For a character that no font has. Where fonts are fetched only when a text needs them, one comes with AddFont.
void AskForFont(char32_t character, const std::string& language);
