#include "engine/platform/more_fonts.h"

void AskForFont(char32_t, const std::string&) {}  // all that there are lie on the disk
