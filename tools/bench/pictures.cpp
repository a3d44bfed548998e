// How long pictures take in a window without a graphics card: that is what weak machines have.
#include <SDL.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "bench.h"
#include "bench_player.h"
#include "core/ids/units.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/animation/puppet.h"
#include "engine/draw/screen.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/ui/image.h"
#include "engine/ui/long_list.h"
#include "engine/ui/scroll.h"

namespace fs = std::filesystem;

namespace {
constexpr int kSprites = 300, kRounds = 31;

// A battle's ground and so many foes that all of it takes 300 sprites.
class Battle {
public:
  struct Copy {  // of a sprite, as SDL wants it
    const Sprite* sprite;
    SDL_FRect box;
    SDL_FPoint pivot;
    double angle;
  };
  std::vector<Copy> copies;

  Battle() {
    Object& root = Object::Create("battle");
    AddLand(root);
    for (int i = 0; copies.size() < kSprites; ++i) AddFoe(root, i);
  }

private:
  static constexpr Vec2 kMiddle{360, 640};  // one pixel is one canvas unit here

  void Add(const Sprite& sprite, Vec2 at, Vec2 scale, float angle) {
    const Vec2 size = (sprite.size + Vec2{sprite.padding, sprite.padding} * 2) * scale;
    const Vec2 pivot = size * .5f + Vec2{sprite.pivot.x, -sprite.pivot.y} * scale;
    copies.push_back({&sprite, {at.x - pivot.x, at.y - pivot.y, size.x, size.y}, {pivot.x, pivot.y}, double(-angle)});
  }

  void AddLand(Object& root) {
    Object::Create("land", &root).Add<Image>().sprite = "land/lane";
    Add(FindSprite("land/lane"), kMiddle, {1, 1}, 0);
  }

  void AddFoe(Object& root, int index) {
    static const char* const foes[] = {"enemy/1", "enemy/3", "enemy/4", "enemy/14", "enemy/20", "enemy/22", "enemy/41"};
    Object& foe = Object::Create("foe", &root);
    foe.position = Vec2{float(index * 83 % 560 - 280), float(440 - index * 17)} * .01f;
    Puppet& puppet = foe.Add<Puppet>();
    puppet.puppet = foes[std::size_t(index) % std::size(foes)];
    std::vector<PosedPart> parts;
    Pose(FindPuppetLook(puppet.puppet, ""), nullptr, {}, parts);
    for (const PosedPart& part : parts)
      if (part.sprite) {
        const Vec2 away = foe.position * 100 + part.at;
        Add(*part.sprite, {kMiddle.x + away.x, kMiddle.y - away.y}, part.scale, part.angle);
      }
  }
};

// The same sprites in the same places, without us.
class Peer {
public:
  explicit Peer(const Battle& battle)
      : surface(SDL_CreateRGBSurfaceWithFormat(0, 720, 1280, 32, SDL_PIXELFORMAT_ARGB8888)),
        renderer(SDL_CreateSoftwareRenderer(surface)) {
    for (const Battle::Copy& copy : battle.copies) copies.push_back({copy, TextureOf(*copy.sprite)});
  }
  ~Peer() {
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
  }
  Peer(const Peer&) = delete;

  void Draw() {
    SDL_RenderClear(renderer);
    for (const auto& [copy, texture] : copies) {
      if (copy.angle == 0)
        SDL_RenderCopyF(renderer, texture, nullptr, &copy.box);
      else
        SDL_RenderCopyExF(renderer, texture, nullptr, &copy.box, copy.angle, &copy.pivot, SDL_FLIP_NONE);
    }
    SDL_RenderPresent(renderer);
  }
  void Save(const std::string& file) { SDL_SaveBMP(surface, file.c_str()); }

private:
  SDL_Surface* surface;
  SDL_Renderer* renderer;
  std::vector<std::pair<Battle::Copy, SDL_Texture*>> copies;
  std::map<const Sprite*, SDL_Texture*> textures;

  SDL_Texture* TextureOf(const Sprite& sprite) {
    SDL_Texture*& texture = textures[&sprite];
    if (texture) return texture;
    const SpritePicture picture = PaintSprite(sprite);
    texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, picture.width, picture.height);
    SDL_UpdateTexture(texture, nullptr, picture.pixels.data(), picture.width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
  }
};

const Measurement kPicture("picture", [](const Words&) {
  Screen screen({.software = true});
  {
    const Battle battle;
    Peer peer(battle);
    RunFrame();
    std::vector<double> ours, theirs;
    for (int round = 0; round < kRounds; ++round) {
      View::shake = {float(round % 2) / 10, 0};  // else there would be nothing to do
      ours.push_back(Milliseconds([&] { screen.Draw(); }));
      theirs.push_back(Milliseconds([&] { peer.Draw(); }));
    }
    View::shake = {};
    Print("a battle, 300 sprites", Median(ours), "ms");
    const double ratio = *std::ranges::min_element(ours) / *std::ranges::min_element(theirs);
    Print("a battle, 300 sprites", ratio, "of SDL alone", {.atMost = 0.25});
  }
  const BenchPlayer player;
  player.JoinHeroes();
  const auto frame = [&] {
    return Milliseconds([&] {
      RunFrame();
      screen.Draw();
    });
  };
  const auto begin = [&](const char* scene) {
    LoadScene(scene);
    for (int i = 0; i < 600; ++i) RunFrame();  // the fight behind the home screen is on
    screen.Draw();
  };
  begin("Home");
  constexpr int kSeconds = 10;
  double used = 0;
  for (int i = 0; i < kSeconds * Time::rate; ++i) used += frame();
  Print("home left alone", used / (kSeconds * 10), "% of a core", {.atMost = 8});
  begin("examples/Battle");
  Print("a battle's frame", Median(kRounds * 10, frame), "ms", {.atMost = 3});
});

// A finger that sweeps through a map's forty stages: rows come into sight all the time.
const Measurement kScroll("scroll", [](const Words&) {
  Screen screen({.software = true});
  User().campaign.currentStageId = 340;
  Object::Instantiate("config/game_config");
  Object& map = Object::Instantiate("ui/ui_campaign_line_map");
  for (int i = 0; i < 30; ++i) RunFrame();
  screen.Draw();
  Scroll& stages = map.FindBelow<LongList>().front()->object.Get<Scroll>();
  std::vector<double> frames;
  for (float offset = 0; offset < stages.Most(); offset += 40)
    frames.push_back(Milliseconds([&] {
      stages.SetOffset(offset);
      RunFrame();
      screen.Draw();
    }));
  Print("a frame while the campaign map scrolls", Median(frames), "ms");
  Print("the slowest of them", *std::ranges::max_element(frames), "ms", {.atMost = 33});
});

// From the start of the program to the first picture of the title, in a folder of its own, in the processor's time.
double Start(const fs::path& folder) {
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "fellmarch";
  const std::string command = "SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy XDG_CACHE_HOME='" + folder.string() +
                              "/cache' '" + program.string() + "' --software --until Login --save '" + folder.string() +
                              "/save' 2>'" + folder.string() + "/log'";
  const auto used = [] {
    rusage all{};
    getrusage(RUSAGE_CHILDREN, &all);
    return double(all.ru_utime.tv_sec + all.ru_stime.tv_sec) +
           double(all.ru_utime.tv_usec + all.ru_stime.tv_usec) / 1e6;
  };
  const double before = used();
  if (std::system(command.c_str()) != 0) throw std::runtime_error("the game did not start: " + command);
  return used() - before;
}

const Measurement kStart("start", [](const Words&) {
  std::vector<double> first, next;
  for (int round = 0; round < 5; ++round) {
    const BenchFolder folder("start");
    first.push_back(Start(folder.path));
    next.push_back(Start(folder.path));
  }
  Print("first picture, nothing painted before", Median(first), "s", {.atMost = 2.5});
  Print("first picture, with the last run's sprites", Median(next), "s", {.atMost = 1});
});
}  // namespace
