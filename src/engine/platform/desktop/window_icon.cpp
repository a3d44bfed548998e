#include "engine/draw/window_icon.h"

#include <SDL_video.h>

#include <algorithm>

#include "engine/paint/sprites.h"

void SetWindowIcon(SDL_Window* window, const std::string& sprite) {
  SpritePicture picture = PaintSprite(FindSprite(sprite));
  const int side = std::max(picture.width, picture.height);
  std::vector<std::uint32_t> square(std::size_t(side) * std::size_t(side));  // desktops stretch any other shape
  const int left = (side - picture.width) / 2, top = (side - picture.height) / 2;
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(&picture.pixels[std::size_t(y * picture.width)], picture.width,
                &square[std::size_t((top + y) * side + left)]);
  SDL_Surface* icon =
      SDL_CreateRGBSurfaceWithFormatFrom(square.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_ARGB8888);
  if (icon) SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}
