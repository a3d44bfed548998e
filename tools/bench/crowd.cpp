// How much of the processor a battle at its fullest takes: the same small game (crowd/crowd.h) on our engine, on Box2D
// and in plain arrays, each a program of its own. They run in turn, and only ratios of neighbours are judged, because
// the machine may be busy.
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "bench.h"

namespace {
constexpr int kRounds = 5;

struct CrowdFigures {
  double march = 0, siege = 0;  // microseconds a step
  int kills = 0, touches = 0;
};

CrowdFigures Play(const std::string& program, int enemies) {
  const std::string path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / ("crowd_" + program);
  if (!std::filesystem::exists(path)) throw std::runtime_error("there is no " + path);
  FILE* output = popen(("'" + path + "' " + std::to_string(enemies)).c_str(), "r");
  CrowdFigures figures;
  const int read = std::fscanf(output, "crowd n=%*d march_us=%lf siege_us=%lf kills=%d touches=%d", &figures.march,
                               &figures.siege, &figures.kills, &figures.touches);
  if (pclose(output) != 0 || read != 4) throw std::runtime_error(path + " failed");
  return figures;
}

// Several rounds of two programs in turn, and the medians of what they gave.
struct Duel {
  std::vector<double> march, siege, marchRatio, siegeRatio, killsRatio;

  void Add(const CrowdFigures& ours, const CrowdFigures& theirs) {
    march.push_back(ours.march);
    siege.push_back(ours.siege);
    marchRatio.push_back(ours.march / theirs.march);
    siegeRatio.push_back(ours.siege / theirs.siege);
    killsRatio.push_back(double(ours.kills) / theirs.kills);
  }
};

void CompareWithOthers(int enemies) {
  Duel box2d, grid;
  for (int round = 0; round < kRounds; ++round) {
    const CrowdFigures ours = Play("ours", enemies);
    box2d.Add(ours, Play("box2d", enemies));
    grid.Add(ours, Play("grid", enemies));
  }
  const std::string crowd = std::to_string(enemies) + " enemies, ";
  Print(crowd + "march", Median(box2d.march), "us a step");
  Print(crowd + "march", Median(box2d.marchRatio), "of Box2D", {.atMost = 1 / 6.});
  Print(crowd + "march", Median(grid.marchRatio), "of arrays");
  Print(crowd + "siege", Median(box2d.siege), "us a step");
  Print(crowd + "siege", Median(box2d.siegeRatio), "of Box2D", {.atMost = 1 / 2.});
  Print(crowd + "siege", Median(grid.siegeRatio), "of arrays");
  Print(crowd + "kills (the same game?)", Median(box2d.killsRatio), "of Box2D", {.atLeast = 0.95, .atMost = 1.05});
}

void CompareWithFewer(int enemies) {
  Duel growth;
  for (int round = 0; round < kRounds; ++round) growth.Add(Play("ours", enemies), Play("ours", 300));
  const std::string crowd = std::to_string(enemies) + " enemies, ";
  Print(crowd + "march", Median(growth.marchRatio), "times 300", {.atMost = enemies / 300 * 1.5});
  Print(crowd + "siege", Median(growth.siegeRatio), "times 300", {.atMost = enemies / 300 * 1.5});
}

const Measurement kCrowd("crowd", [](const Words& words) {
  const int enemies = words.empty() ? 0 : std::stoi(words[0]);
  if (enemies <= 300) CompareWithOthers(enemies ? enemies : 300);
  if (!enemies || enemies > 300) CompareWithFewer(enemies ? enemies : 3000);
});
}  // namespace
