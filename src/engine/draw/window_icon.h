#pragma once
#include <string>

struct SDL_Window;

void SetWindowIcon(SDL_Window* window, const std::string& sprite);
