// Writes pictures as SDL_image does, but packs them lightly: to pack a screen tightly takes longer than to draw it.
#pragma once
#include <string>

struct SDL_Surface;

void SavePng(const SDL_Surface& picture, const std::string& file);  // opaque, 0xAARRGGBB; throws if it can't
