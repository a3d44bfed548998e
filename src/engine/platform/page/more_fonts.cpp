// Chinese, Japanese and Korean fonts are as large as the game, and so are all emoji: players fetch what they read.
#include "engine/platform/more_fonts.h"

#include <emscripten.h>

#include "engine/paint/fonts.h"

extern "C" {  // library.js
bool FetchFont(const char* sign, int size, const char* language);
void FetchLanguage(const char* language);
}

bool AskForFont(std::string_view sign, const std::string& language) {
  return FetchFont(sign.data(), int(sign.size()), language.c_str());
}
void PrepareFonts(const std::string& language) { FetchLanguage(language.c_str()); }

extern "C" EMSCRIPTEN_KEEPALIVE void FontHasCome(const char* name) { AddFont(name); }
