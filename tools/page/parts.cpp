// Makes what a page shows and only the game itself can tell: the title, icons for a phone's home screen, and the
// texts of languages without blanks between their words, marked where lines may end.
#include <SDL.h>

#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/draw/png.h"
#include "engine/draw/screen.h"
#include "engine/draw/screenshot.h"
#include "engine/objects/frame.h"
#include "engine/objects/object.h"
#include "engine/paint/sprites.h"
#include "engine/platform/store.h"
#include "engine/play/sight.h"
#include "server/own_server.h"
#include "startup/outside/stand_ins.h"
#include "tools/page/word_marks.h"

namespace {
constexpr char kHelp[] = R"(page_parts FOLDER
Writes title.jpg, icon.png, icon_small.png and marked texts (4-Chinese.json) into the folder. tools/page/pack needs them.
)";

constexpr Uint32 kGround = 0xFF1C1738;  // as around the canvas

// Phones cut a circle or a rounded square out of an icon, so the picture fills about 3/5 of it.
void PaintIcon(int side, const std::string& file) {
  const Sprite& sprite = FindSprite("icon/hero");
  SetSpriteDensity(0.62f * float(side) / std::max(sprite.size.x, sprite.size.y));
  SpritePicture hero = PaintSprite(sprite);
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormat(0, side, side, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_FillRect(icon, nullptr, kGround);
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(hero.pixels.data(), hero.width, hero.height, 32,
                                                            hero.width * 4, SDL_PIXELFORMAT_ARGB8888);
  SDL_Rect place{(side - hero.width) / 2, (side - hero.height) / 2, hero.width, hero.height};
  SDL_BlitSurface(picture, nullptr, icon, &place);
  SavePng(*icon, file);
  SDL_FreeSurface(picture);
  SDL_FreeSurface(icon);
}

// Shows while a phone fetches the game, whose title then takes its place. What tablets see beside it is there, too: a
// seventeenth of its width on each side (page/index.html).
void PaintTitle(const std::filesystem::path& file) {
  const std::filesystem::path folder = file.string() + ".player";
  OpenPlayerStore(folder);
  UseStandIns(folder, "");
  SetHttpTransport(std::make_unique<OwnServerTransport>(folder / "server.db"));
  constexpr int kWidth = 476, kLand = kWidth / 17;
  Screen screen({.inWindow = false, .width = kWidth + 2 * kLand, .height = 1040, .land = kLand});
  LoadScene("Bootstrap");
  while (SceneName() != "Login") RunFrame();
  RunFrame();                            // as it begins, or it would jump when the game takes over
  FindWidget("loading").object->Hide();  // the page has its own bar there
  screen.SavePicture(file);
  const std::string picture = PictureAsJpeg(file);
  std::ofstream(file, std::ios::binary) << picture;
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
}

void MarkWords(const std::string& language, const std::filesystem::path& folder) {
  auto texts = LoadContent<OrderedMap<std::string, std::string>>("texts/" + language);
  for (auto& [english, text] : texts) text = WithWordMarks(text);
  std::ofstream file(folder / (language + ".json"));
  file << ToText(texts);
  if (!file.flush()) throw std::runtime_error("can't write into " + folder.string());
}
}  // namespace

int main(int count, char** words) try {
  if (AsksForHelp(count, words, kHelp)) return 0;
  if (count != 2) throw std::runtime_error("usage: page_parts FOLDER");
  const std::string folder = words[1];
  SetSpriteCacheFolder("");
  PaintTitle(folder + "/title.jpg");
  PaintIcon(512, folder + "/icon.png");
  PaintIcon(192, folder + "/icon_small.png");
  for (const char* language : {"4-Chinese", "5-Japanese", "11-Thai"}) MarkWords(language, folder);
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
