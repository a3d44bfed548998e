#include "engine/paint/photo.h"

#include <SDL_image.h>

#include <cstring>

SpritePicture ReadPhoto(const std::string& file) {
  SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
  SDL_Surface* photo = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
  SDL_FreeSurface(read);
  if (!photo) return {};
  SpritePicture picture{photo->w, photo->h, TexturePixels(std::size_t(photo->w) * std::size_t(photo->h))};
  for (int y = 0; y < photo->h; ++y)
    std::memcpy(&picture.pixels[std::size_t(y) * std::size_t(photo->w)],
                static_cast<const char*>(photo->pixels) + y * photo->pitch, std::size_t(photo->w) * 4);
  SDL_FreeSurface(photo);
  return picture;
}
