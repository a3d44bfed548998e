/*
 * Puts parts of several pictures into one PNG. Add keeps a copy of each part; Save chooses the
 * grid, scales the copies to its cells and writes the file. Save needs at least one Add before it:
 * the first part gives all cells their shape, and without it `at` throws.
 */
#include "tools/film_sheet.h"

#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>

#include "engine/draw/png.h"

namespace {
constexpr int kWidth = 1248, kHeight = 936, kGap = 4;
}

FilmSheet::Surface FilmSheet::Make(int width, int height) {
  return {SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
}

void FilmSheet::Add(const std::string& picture, const SDL_Rect& part) {
  const Surface whole(IMG_Load(picture.c_str()), SDL_FreeSurface);
  if (!whole) throw std::runtime_error("can't read " + picture);
  // Copied into Make's format, whatever the file has: SDL_SoftStretchLinear needs 32 bits and the
  // same format on both sides.
  SDL_BlitSurface(whole.get(), &part, pictures.emplace_back(Make(part.w, part.h)).get(), nullptr);
}

// By halves: each of its pixels counts.
FilmSheet::Surface FilmSheet::Shrink(const Surface& picture, int width, int height) {
  // From 720 to 326 pixels: 720 is at least 652, so it becomes 360 first, then 326.
  const bool isFar = picture->w >= 2 * width;
  Surface smaller = isFar ? Make(picture->w / 2, picture->h / 2) : Make(width, height);
  SDL_SoftStretchLinear(picture.get(), nullptr, smaller.get(), nullptr);
  return isFar ? Shrink(smaller, width, height) : std::move(smaller);
}

void FilmSheet::Save(const std::string& file) const {
  const int count = int(pictures.size());
  const float shape = float(pictures.at(0)->h) / float(pictures[0]->w);
  int columns = 1, width = 0;
  // Eight parts of 720 x 680 get three columns, each 330 wide; two would allow 247, four 312.
  for (int tried = 1; tried <= count; ++tried) {
    const int rows = (count + tried - 1) / tried, fitting = std::min(kWidth / tried, int(kHeight / rows / shape));
    if (fitting > width) columns = tried, width = fitting;
  }
  const int height = int(float(width) * shape), rows = (count + columns - 1) / columns;
  const Surface sheet = Make(columns * width, rows * height);
  for (int i = 0; i < count; ++i) {
    SDL_Rect place{i % columns * width, i / columns * height, 0, 0};
    const Surface small = Shrink(pictures[std::size_t(i)], width - kGap, height - kGap);
    SDL_BlitSurface(small.get(), nullptr, sheet.get(), &place);
  }
  SavePng(*sheet, file);
}
