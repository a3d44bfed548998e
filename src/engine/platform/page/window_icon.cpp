#include "engine/draw/window_icon.h"

void SetWindowIcon(SDL_Window*, const std::string&) {}  // the page has one
