// Every screen as a player opens it in a window, without a graphics card: over the home screen, where a fight goes on.
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <map>
#include <sstream>
#include <thread>

#include "bench.h"
#include "bench_player.h"
#include "core/audio_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/content_files.h"
#include "engine/draw/frames.h"
#include "engine/paint/sprites.h"
#include "engine/sound/clip.h"
#include "engine/sound/sound.h"
#include "on_screen.h"

namespace {
std::vector<std::string> KeysOfScreens() {
  std::vector<std::string> keys;
  for (const std::string& path : ContentIn("ui"))
    if (path.starts_with("ui/ui_")) keys.push_back(path.substr(3));
  for (const char* partOfAScene : {"ui_home", "ui_login", "ui_manager", "ui_game_play", "ui_game_play_tb"})
    std::erase(keys, partOfAScene);
  return keys;
}

// With nothing painted before.
class EmptySpriteCache {
public:
  EmptySpriteCache() { SetSpriteCacheFolder(folder.path); }

private:
  const BenchFolder folder{"sprites"};
};

class Visitor {
public:
  Visitor(int width, int height) : screen({.width = width, .height = height, .software = true}) {
    for (const char* services : {"config/game_server", "config/outside_services"}) Object::Instantiate(services).Keep();
    Object::Create("AudioManager").Add<AudioManager>().object.Keep();
    player.JoinHeroes();
    User().profile.CompleteAllTutorials();
    PlayOn(screen);
    LoadScene("Home");
    for (int i = 0; i < 300; ++i) RunFrame();
  }
  ~Visitor() { SetFrameParts({}); }

  // What a player meets beside the screens. Each track of music is made beside the game.
  void FightToAllMusic() {
    LoadScene("examples/Battle");
    for (int i = 0; i < 20 * Time::rate; ++i) RunFrame();
    for (const std::string& path : ContentIn("sounds")) {
      const std::string track = path.substr(path.find('/') + 1);
      if (!track.starts_with("music")) continue;
      AudioManager::Instance()->PlayMusic(track, true, 1);
      for (int i = 0; i < 600 && !FindClip(track)->samples; ++i) {
        RunFrame();
        StepSounds(Time::realFrame);  // takes what was made
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
    }
    LoadScene("Home");
    for (int i = 0; i < 300; ++i) RunFrame();
  }

  Visitor(const Visitor&) = delete;

  // Tells the longest frame until it shows, and adds all after that.
  double Visit(const std::string& key, std::vector<double>& shown) {
    constexpr auto kFrame = std::chrono::microseconds(16'667);
    constexpr int kMostFrames = 600, kShownFrames = 60;
    Ref<BaseUI> opened;
    OpenUI<BaseUI>(key, [&](BaseUI& ui) { opened = ui; });
    const auto isSeen = [&] { return opened && opened->object.Get<Group>().alpha == 1; };
    double longest = 0;
    auto next = std::chrono::steady_clock::now();
    for (int i = 0; i < kMostFrames && !isSeen(); ++i) {
      longest = std::max(longest, Milliseconds(RunFrame));
      std::this_thread::sleep_until(next += kFrame);  // some is painted beside the game
    }
    longest = std::max(longest, Milliseconds(RunFrame));
    for (int i = 0; i < kShownFrames; ++i) shown.push_back(Milliseconds(RunFrame));
    if (opened) opened->object.Destroy();
    RunFrame();
    return longest;
  }

private:
  const EmptySpriteCache cache;
  const BenchPlayer player;
  Screen screen;
};

double MegabytesInUse() {
  std::ifstream pages("/proc/self/statm");
  double all = 0, inMemory = 0;
  pages >> all >> inMemory;
  return inMemory * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

struct Visits {
  std::map<double, std::string> openings;  // the longest frame of each
  std::vector<double> shown;
};

// One after the other; only some if they are named.
Visits VisitScreens(Visitor& visitor, const Words& keys) {
  Visits visits;
  for (const std::string& key : keys.empty() ? KeysOfScreens() : keys)
    visits.openings[visitor.Visit(key, visits.shown)] = key;
  return visits;
}

// It tells of an opening in a line with its key.
Visits VisitApart(const Words& keys) {
  std::istringstream heard(ToldApart([&](std::FILE* told) {
    Visitor visitor(1080, 2400);
    const Visits visits = VisitScreens(visitor, keys);
    for (const auto& [frame, key] : visits.openings) std::fprintf(told, "%f %s\n", frame, key.c_str());
    for (const double frame : visits.shown) std::fprintf(told, "%f -\n", frame);
  }));
  Visits visits;
  double frame = 0;
  for (std::string key; heard >> frame >> key;)
    key == "-" ? visits.shown.push_back(frame) : void(visits.openings[frame] = key);
  return visits;
}

constexpr double kLongestOpening = 30;  // milliseconds: room for a machine that has other work

// Others on the machine disturb a frame now and then. One that is long by itself is long again.
void VisitLongOnesAgain(Visits& visits) {
  constexpr int kTries = 3;
  for (int i = 0; i < kTries; ++i) {
    Words keys;
    for (const auto& [frame, key] : visits.openings)
      if (frame > kLongestOpening) keys.push_back(key);
    if (keys.empty()) return;
    std::erase_if(visits.openings, [](const auto& opening) { return opening.first > kLongestOpening; });
    visits.openings.merge(VisitApart(keys).openings);
  }
}

const Measurement kScreens("screens", [](const Words& words) {
  Visits visits = VisitApart(words);
  VisitLongOnesAgain(visits);
  const auto& [longest, slowest] = *visits.openings.rbegin();
  Print("the longest frame as a screen opens", longest, "ms", {.atMost = kLongestOpening});
  std::printf("    which is %s\n", slowest.c_str());
  const auto isLong = [](double frame) { return frame > 16; };
  const auto count = double(std::ranges::count_if(visits.shown, isLong));
  Print("frames over 16 ms, all screens at 1080x2400", 100 * count / double(visits.shown.size()), "%", {.atMost = 2});
});

const Measurement kMemory("memory", [](const Words& words) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  OpenSounds();
  Visitor visitor(720, 1280);
  VisitScreens(visitor, words);
  visitor.FightToAllMusic();
  Print("memory after all screens, a battle, all music", MegabytesInUse(), "MB", {.atMost = 145});
  CloseSounds();
});
}  // namespace
