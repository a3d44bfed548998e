// The longest frame wherever a player comes for the first time: in a window, without a graphics card, and with nothing
// painted before. The page has the same places in tests/page/figures.py.
#include <algorithm>
#include <chrono>
#include <map>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "../server/own_server.h"
#include "bench.h"
#include "engine/app/app.h"
#include "engine/objects/clock.h"
#include "engine/paint/sprites.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "late_player.h"
#include "on_screen.h"
#include "startup/outside/stand_ins.h"

namespace {
using Clock = std::chrono::steady_clock;

class Traveller {
public:
  Traveller(const OrderedMap<std::string, std::string>& records, std::FILE* told) : told(told) {
    SetSpriteCacheFolder(folder.path / "pictures");
    OpenPlayerStore(folder.path / "player");
    for (const auto& [key, text] : records) PlayerStore().Set(key, text);
    PlayerStore().Set("is_told_of_account", 1);
    SetHttpTransport(std::make_unique<OwnServerTransport>(folder.path / "server.db"));
    UseStandIns(folder.path / "services", "ada");
    PlayOn(screen);
    LoadScene("Bootstrap");
  }
  ~Traveller() {
    SetFrameParts({});
    ClosePlayerStore();
  }
  Traveller(const Traveller&) = delete;

  // Tells the longest frame from the tap on.
  void Visit(const std::string& place, const std::string& button, double seconds = 2) {
    Tap(button);
    std::fprintf(told, "%f %s\n", Play(seconds), place.c_str());
  }

  void Tap(const std::string& button) {
    constexpr int kMostTries = 600;
    for (int i = 0; !FindTappable(button).shows; ++i) {
      if (i == kMostTries) throw std::runtime_error("never came: " + button);
      Play(.1);
    }
    const Vec2 pixel = FindTappable(button).pixel;
    TouchDown(pixel);
    Play(.05);
    TouchUp(pixel);
  }

  void CloseAll() {  // until the home screen lies free
    for (int i = 0; i < 20 && !FindTappable("btAvatar").shows; ++i) {
      PressBack();
      Play(1);
    }
  }

  double Play(double seconds) {  // at its real pace, for some is painted beside the game
    double longest = 0;
    for (const double end = Time::real + seconds; !Time::Reached(Time::real, end);) {
      longest = std::max(longest, Milliseconds(RunAppFrame));
      next += std::chrono::microseconds(int(1e6 / Time::rate));
      while (screen.IsPainting() && Clock::now() < next)
        longest = std::max(longest, Milliseconds([this] { screen.PaintOn(8); }));
      std::this_thread::sleep_until(next);
    }
    return longest;
  }

private:
  const BenchFolder folder{"places"};
  std::FILE* const told;
  Screen screen{{.software = true}};
  Clock::time_point next = Clock::now();
};

void TravelLate(std::FILE* told) {
  Traveller late(RecordsOfLatePlayer(), told);
  late.Visit("title to home", "btTapToPlay", 4);
  late.CloseAll();
  for (const char* tab : {"tabHeroes", "tabTurrets", "tabTalents", "tabCastle", "tabMissions", "tabChallenge", "tabBag",
                          "tabShop", "tabCampaign"})
    late.Visit(tab, tab);
  late.Tap("btBattle");
  late.Play(1);
  late.Visit("a late battle begins", "ui_prepare_battle/btBattle", 5);
  late.Tap("btPause");
  late.Play(1);
  late.Visit("home after a battle", "btHome", 4);
}

void TravelFirst(std::FILE* told) {
  Traveller first({}, told);
  first.Visit("title to first lesson", "btTapToPlay", 5);
  for (int i = 0; i < 2; ++i) {
    first.Tap("btnNext");
    first.Play(1);
  }
  first.Visit("the first battle begins", "btBattle", 5);
}

const Measurement kPlaces("places", [](const Words&) {
  constexpr int kTries = 3;  // the best one counts: others on the machine only make it slower
  double ofAll = 0;
  for (const auto travel : {TravelLate, TravelFirst}) {
    std::map<std::string, double> longest;
    for (int i = 0; i < kTries; ++i) {
      std::istringstream told(ToldApart(travel));
      double frame = 0;
      for (std::string place; told >> frame && std::getline(told >> std::ws, place);) {
        const auto [known, isNew] = longest.emplace(place, frame);
        known->second = std::min(known->second, frame);
      }
    }
    for (const auto& [place, frame] : longest) {
      Print("longest frame: " + place, frame, "ms");
      ofAll = std::max(ofAll, frame);
    }
  }
  Print("the longest frame of all places", ofAll, "ms", {.atMost = 30});
});
}  // namespace
