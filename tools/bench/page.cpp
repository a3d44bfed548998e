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

constexpr std::string_view kFrame = "frame_";  // "frame_title_to_home" is the longest one at that place
PageFigure FigureOf(const std::string& name) {
  if (!name.starts_with(kFrame)) return kFigures.at(name);
  std::string place = name.substr(kFrame.size());
  std::ranges::replace(place, '_', ' ');
  return {"longest frame, so slow: " + place, "ms", {}};
}

const Measurement kPage("page", [](const Words&) {
  const BenchFolder folder("page");
  const std::string save = folder.path / "save.json";
  std::ofstream(save) << ToText(RecordsOfLatePlayer());
  std::FILE* told = popen(("tests/page/figures.py build/page '" + save + "'").c_str(), "r");
  char name[64];
  double longest = 0;
  for (double value = 0; std::fscanf(told, "%63s %lf", name, &value) == 2;) {
    const PageFigure figure = FigureOf(name);
    Print(figure.what, value, figure.unit, figure.limit);
    if (std::string_view(name).starts_with(kFrame)) longest = std::max(longest, value);
  }
  Print("the longest frame of all places, so slow", longest, "ms", {.atMost = 50});
  if (pclose(told) != 0) throw std::runtime_error("the page could not be measured");
});
}  // namespace
