// The game in a phone's browser. tests/page/figures.py plays it there and tells what it has measured.
#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>
#include <stdexcept>

#include "bench.h"
#include "late_player.h"

namespace {
struct PageFigure {
  std::string what, unit;
  Limit limit;
};
const std::map<std::string, PageFigure> kFigures = {
    {"first_visit_brotli", {"the first visit, packed by brotli", "MB", {.atMost = 3.75}}},
    {"first_visit_gzip", {"the first visit, packed by gzip", "MB", {.atMost = 5}}},
    {"first_picture", {"the first picture, four times slower", "s", {.atMost = 3.1}}},
    {"late_battle", {"the main thread in a late battle, so slow", "%", {.atMost = 20}}},
    {"late_picture", {"one picture of it", "ms", {}}},
    {"sound_gaps", {"gaps in a minute of its sound, so slow", "", {.atMost = 0}}},
    {"memory", {"memory of the page and its worker", "MB", {.atMost = 175}}},
};

// What is told of each place, as in "frame_title_to_home". The longest of all has a limit.
struct OfPlaces {
  std::string_view prefix;
  std::string what, unit;
  double atMost;  // as a player notices it
  double longest = 0;
};

const Measurement kPage("page", [](const Words&) {
  // A picture is seen to stand still from a tenth of a second on. Most of the longest frame may go to the browser
  // itself: it compiles what is called for the first time, 200 functions in one frame, or gives a turned phone another
  // canvas.
  OfPlaces ofPlaces[] = {{"frame_", "longest frame, so slow", "ms", 100}, {"wait_", "waiting, so slow", "s", .8}};
  const BenchFolder folder("page");
  const std::string save = folder.path / "save.json";
  std::ofstream(save) << ToText(RecordsOfLatePlayer());
  std::FILE* told = popen(("tests/page/figures.py build/page '" + save + "'").c_str(), "r");
  char text[64];
  for (double value = 0; std::fscanf(told, "%63s %lf", text, &value) == 2;) {
    std::string name = text;
    const auto one =
        std::ranges::find_if(ofPlaces, [&](const OfPlaces& kind) { return name.starts_with(kind.prefix); });
    if (one == std::end(ofPlaces)) {
      const PageFigure& figure = kFigures.at(name);
      Print(figure.what, value, figure.unit, figure.limit);
      continue;
    }
    std::ranges::replace(name, '_', ' ');
    Print(one->what + ": " + name.substr(one->prefix.size()), value, one->unit);
    one->longest = std::max(one->longest, value);
  }
  for (const OfPlaces& kind : ofPlaces)
    Print(kind.what + ": all places", kind.longest, kind.unit, {.atMost = kind.atMost});
  if (pclose(told) != 0) throw std::runtime_error("the page could not be measured");
});
}  // namespace
