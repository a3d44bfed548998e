#include <cmath>

#include "commands.h"
#include "playthrough.h"
#include "tools/film_sheet.h"

void Film(Playthrough& play, Words& words) {
  const std::string file = PictureFile(words.Next("a file"));
  const double seconds = words.Number("seconds"), step = words.Number("seconds between two pictures");
  SDL_Rect part{0, 0, int(play.screen.x), int(play.screen.y)};
  if (!words.AtEnd())
    for (int* edge : {&part.x, &part.y, &part.w, &part.h}) *edge = int(words.Number("left, top, width and height"));
  FilmSheet film;
  for (std::int64_t left = std::lround(seconds / step); left >= 0; --left) {
    play.Do({.task = PlayTask::PICTURE, .text = file}, "a picture");
    film.Add(file, part);
    if (left > 0) play.Do({.task = PlayTask::WAIT, .seconds = step}, "to play on");
  }
  film.Save(file);
}
