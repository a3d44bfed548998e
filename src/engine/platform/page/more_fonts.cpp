// Chinese, Japanese and Korean fonts are as large as the game, and so are all emoji: players fetch what they read.
#include "engine/platform/more_fonts.h"

#include <emscripten.h>

#include "engine/paint/fonts.h"

extern "C" void FetchFont(const char* name);  // library.js

namespace {
const char* FontFor(char32_t character, const std::string& language) {
  const bool isKana = character >= 0x3040 && character < 0x3100, isHangul = character >= 0xAC00 && character < 0xD7B0;
  const bool isHan = character >= 0x2E80 && character < 0xFFF0 && !isKana && !isHangul;
  if (isHangul) return "later_korean.otf";
  if (isKana || (isHan && language == "ja")) return "later_japanese.otf";
  if (isHan) return "later_chinese.otf";
  return character >= 0x2300 ? "later_emoji.ttf" : nullptr;
}
}  // namespace

void AskForFont(char32_t character, const std::string& language) {
  if (const char* name = FontFor(character, language)) FetchFont(name);
}

extern "C" EMSCRIPTEN_KEEPALIVE void FontHasCome(const char* name) {
  if (name == std::string_view("later_emoji.ttf"))
    SetFontFolders({});  // it lies in the place of the smaller one
  else
    AddFont(name);
}
