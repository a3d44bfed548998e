// What moves is judged by many pictures side by side.
//   FilmSheet film;
//   film.Add("moment.png", {0, 600, 720, 680});       that part of it
//   film.Save("sheet.png");
#pragma once
#include <SDL.h>

#include <memory>
#include <string>
#include <vector>

class FilmSheet {
public:
  void Add(const std::string& picture, const SDL_Rect& part);
  void Save(const std::string& file) const;  // in rows, all of one size, as large as there is room for

private:
  using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
  std::vector<Surface> pictures;

  static Surface Make(int width, int height);
  static Surface Shrink(const Surface& picture, int width, int height);
};
