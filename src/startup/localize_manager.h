// Texts that players read. A text's key is the text itself, in English.
#pragma once
#include <string>

inline std::string Localize(const std::string& text) { return text; }
