// Shows sprites, to look at them while editing their recipes.
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <iostream>

#include "engine/base/program_help.h"
#include "engine/paint/sprites.h"

namespace {
constexpr char kHelp[] = R"(sprite_sheet OUT.png [--density 2] [--cache] [FAMILY | SPRITE | @FILE-WITH-NAMES]...
Paints sprites side by side into one PNG, and says how long it took. Without names: all.
)";

constexpr int kSheetWidth = 1600, kGap = 6;
constexpr Uint32 kGround = 0xFF6C6A86;  // neither light nor dark, so that outlines and glows show

struct Options {
  std::string file;
  float density = 1;
  bool usesCache = false;
  std::vector<std::string> names;
};

// A word is a file of names, a sprite or a family. The slash added to a family keeps hero from
// also taking heroes/1, and an empty word takes all. Names from a file or with a slash are not
// looked up before main paints them.
void AddNames(const std::string& word, std::vector<std::string>& names) {
  if (word.starts_with('@')) {
    std::ifstream file(word.substr(1));
    if (!file) throw std::runtime_error("can't read " + word.substr(1));
    for (std::string line; std::getline(file, line);)
      if (!line.empty()) names.push_back(line);
  } else if (word.find('/') != std::string::npos) {
    names.push_back(word);
  } else {
    for (const std::string& name : AllSpriteNames())
      if (word.empty() || name.starts_with(word + "/")) names.push_back(name);
  }
}

Options ReadOptions(const std::vector<std::string>& words) {
  Options options;
  // Goes by index, as --density takes the word behind it; when there is none, at throws and main
  // prints that.
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (words[i] == "--cache")
      options.usesCache = true;
    else if (words[i] == "--density")
      options.density = std::stof(words.at(++i));
    else if (options.file.empty())
      options.file = words[i];
    else
      AddNames(words[i], options.names);
  }
  if (options.file.empty()) throw std::runtime_error("usage: sprite_sheet OUT.png [--density 2] [--cache] [NAME...]");
  if (options.names.empty()) AddNames("", options.names);
  return options;
}

// The upper left corner of a picture, in pixels of the sheet.
struct Place {
  int x = 0, y = 0;
};

// In rows, in the order given.
std::vector<Place> Arrange(const std::vector<SpritePicture>& pictures, int& height) {
  std::vector<Place> places;
  Place next{kGap, kGap};
  // This is also where the next row begins: the lowest edge so far plus the gap, so a tall picture
  // pushes the whole row below it down.
  height = kGap;
  for (const SpritePicture& picture : pictures) {
    // Widths of 700, 700 and 300 would put the third at 1418 and its end at 1718, so it begins a
    // new row. The first picture of a row stays there even when it is wider than the sheet.
    if (next.x > kGap && next.x + picture.width > kSheetWidth) next = {kGap, height};
    places.push_back(next);
    next.x += picture.width + kGap;
    height = std::max(height, next.y + picture.height + kGap);
  }
  return places;
}

void Save(std::vector<SpritePicture>& pictures, const std::string& file) {
  int height = 0;
  // Comes first, as it also fills in the height that the sheet is made with.
  const std::vector<Place> places = Arrange(pictures, height);
  SDL_Surface* sheet = SDL_CreateRGBSurfaceWithFormat(0, kSheetWidth, height, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_FillRect(sheet, nullptr, kGround);
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    SpritePicture& picture = pictures[i];
    // This surface borrows the picture's pixels and doesn't copy them, so freeing it leaves them
    // alone. A row takes 4 bytes for each pixel.
    SDL_Surface* sprite = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                                             picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_Rect place{places[i].x, places[i].y, picture.width, picture.height};
    // Blends by alpha, so the ground shows through where a sprite is clear.
    SDL_BlitSurface(sprite, nullptr, sheet, &place);
    SDL_FreeSurface(sprite);
  }
  if (IMG_SavePNG(sheet, file.c_str())) throw std::runtime_error("can't write " + file + ": " + SDL_GetError());
  SDL_FreeSurface(sheet);
}
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  const Options options = ReadOptions({arguments + 1, arguments + count});
  if (!options.usesCache) SetSpriteCacheFolder("");
  // Comes before the first sprite is painted, so that one density holds for the whole sheet.
  SetSpriteDensity(options.density);

  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  std::vector<SpritePicture> pictures;
  std::vector<std::pair<float, std::string>> slowest;
  for (const std::string& name : options.names) {
    // Looking up and painting are timed together for each sprite; writing the PNG is in none of
    // the times printed.
    const auto begin = Clock::now();
    pictures.push_back(PaintSprite(FindSprite(name)));
    slowest.emplace_back(std::chrono::duration<float, std::milli>(Clock::now() - begin).count(), name);
  }
  const float all = std::chrono::duration<float, std::milli>(Clock::now() - start).count();
  // Sorting from the back puts the largest time first, and the list below needs just the front.
  std::sort(slowest.rbegin(), slowest.rend());
  std::printf("%zu sprites in %.0f ms. The slowest:\n", pictures.size(), double(all));
  for (std::size_t i = 0; i < std::min(slowest.size(), std::size_t(8)); ++i)
    std::printf("%7.1f ms  %s\n", double(slowest[i].first), slowest[i].second.c_str());
  Save(pictures, options.file);
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
