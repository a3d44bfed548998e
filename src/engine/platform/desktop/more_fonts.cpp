#include "engine/platform/more_fonts.h"

// All that there are lie on the disk.
bool AskForFont(std::string_view, const std::string&) { return false; }
void PrepareFonts(const std::string&) {}
