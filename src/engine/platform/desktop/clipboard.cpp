/*
 * Passes text to and from the clipboard through SDL; a failed write is logged, and the caller is
 * not told.
 */
#include "engine/platform/clipboard.h"

#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_stdinc.h>

#include "engine/base/log.h"

std::string ReadMachineClipboard() {
  char* text = SDL_GetClipboardText();
  // Copied before SDL's buffer is freed; null becomes an empty text.
  const std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void WriteMachineClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) Log(std::string("no clipboard: ") + SDL_GetError());
}
