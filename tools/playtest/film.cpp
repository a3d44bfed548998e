// What moves is judged by many pictures side by side.
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "commands.h"
#include "playthrough.h"

namespace {
constexpr int kWidth = 1248, kHeight = 936, kGap = 4;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface MakePicture(int width, int height) {
  return {SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
}

Surface TakePicture(Playthrough& play, const SDL_Rect& part) {
  const std::string file = PictureFile("film.part.png");
  play.Do({.task = PlayTask::PICTURE, .text = file}, "a picture");
  const Surface whole(IMG_Load(file.c_str()), SDL_FreeSurface);
  std::filesystem::remove(file);
  if (!whole) throw std::runtime_error(std::string("no picture: ") + SDL_GetError());
  Surface taken = MakePicture(part.w, part.h);
  SDL_BlitSurface(whole.get(), &part, taken.get(), nullptr);
  return taken;
}

// In rows, as large as the sheet has room for.
Surface LayOut(const std::vector<Surface>& pictures) {
  const int count = int(pictures.size());
  const float shape = float(pictures[0]->h) / float(pictures[0]->w);
  int columns = 1, width = 0;
  for (int tried = 1; tried <= count; ++tried) {
    const int rows = (count + tried - 1) / tried, fitting = std::min(kWidth / tried, int(kHeight / rows / shape));
    if (fitting > width) columns = tried, width = fitting;
  }
  const int height = int(float(width) * shape), rows = (count + columns - 1) / columns;
  Surface sheet = MakePicture(columns * width, rows * height);
  for (int i = 0; i < count; ++i) {
    SDL_Rect place{i % columns * width, i / columns * height, width - kGap, height - kGap};
    SDL_SoftStretchLinear(pictures[std::size_t(i)].get(), nullptr, sheet.get(), &place);
  }
  return sheet;
}
}  // namespace

void Film(Playthrough& play, Words& words) {
  const std::filesystem::path file = PictureFile(words.Next("a file"));
  const double seconds = words.Number("seconds"), step = words.Number("seconds between two pictures");
  SDL_Rect part{0, 0, int(play.screen.x), int(play.screen.y)};
  if (!words.AtEnd())
    for (int* edge : {&part.x, &part.y, &part.w, &part.h}) *edge = int(words.Number("left, top, width and height"));
  std::vector<Surface> pictures;
  for (long i = std::lround(seconds / step); i >= 0; --i) {
    pictures.push_back(TakePicture(play, part));
    if (i > 0) play.Do({.task = PlayTask::WAIT, .seconds = step}, "to play on");
  }
  if (IMG_SavePNG(LayOut(pictures).get(), file.c_str())) throw std::runtime_error("can't write " + file.string());
}
