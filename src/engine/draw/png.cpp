#include "engine/draw/png.h"

#include <SDL_surface.h>
#include <png.h>

#include <cstdint>
#include <stdexcept>
#include <vector>

void SavePng(const SDL_Surface& picture, const std::string& file) {
  const int row = picture.w * 3;  // red, green and blue
  std::vector<std::uint8_t> pixels(std::size_t(row) * std::size_t(picture.h));
  SDL_ConvertPixels(picture.w, picture.h, SDL_PIXELFORMAT_RGB888, picture.pixels, picture.pitch, SDL_PIXELFORMAT_RGB24,
                    pixels.data(), row);
  png_image image{.version = PNG_IMAGE_VERSION,
                  .width = png_uint_32(picture.w),
                  .height = png_uint_32(picture.h),
                  .format = PNG_FORMAT_RGB,
                  .flags = PNG_IMAGE_FLAG_FAST};
  if (!png_image_write_to_file(&image, file.c_str(), false, pixels.data(), row, nullptr))
    throw std::runtime_error("can't write " + file + ": " + image.message);
}
