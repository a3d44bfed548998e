// How much of the processor a battle at its fullest takes: the same small game (crowd/crowd.h) on our engine, on Box2D
// and in plain arrays, each a program of its own. They run in turn, and only ratios are judged.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <utility>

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

// The best of several rounds of two programs in turn: whatever else runs only makes them slower.
struct Duel {
  CrowdFigures ours, theirs;
  double MarchRatio() const { return ours.march / theirs.march; }
  double SiegeRatio() const { return ours.siege / theirs.siege; }
};

void KeepBest(CrowdFigures& best, const CrowdFigures& figures) {
  const CrowdFigures before = std::exchange(best, figures);
  if (before.march == 0) return;
  best.march = std::min(before.march, figures.march);
  best.siege = std::min(before.siege, figures.siege);
}

Duel Compare(const std::string& program, int enemies, const std::string& other, int others) {
  Duel duel;
  for (int round = 0; round < kRounds; ++round) {
    KeepBest(duel.ours, Play(program, enemies));
    KeepBest(duel.theirs, Play(other, others));
  }
  return duel;
}

void CompareWithOthers(int enemies) {
  const Duel box2d = Compare("ours", enemies, "box2d", enemies), grid = Compare("ours", enemies, "grid", enemies);
  const std::string crowd = std::to_string(enemies) + " enemies, ";
  Print(crowd + "march", box2d.ours.march, "us a step");
  Print(crowd + "march", box2d.MarchRatio(), "of Box2D", {.atMost = 1 / 6.});
  Print(crowd + "march", grid.MarchRatio(), "of arrays", {.atMost = 10});
  Print(crowd + "siege", box2d.ours.siege, "us a step");
  Print(crowd + "siege", box2d.SiegeRatio(), "of Box2D", {.atMost = 1 / 2.});
  Print(crowd + "siege", grid.SiegeRatio(), "of arrays", {.atMost = 16});
  Print(crowd + "kills (the same game?)", double(box2d.ours.kills) / box2d.theirs.kills, "of Box2D",
        {.atLeast = 0.95, .atMost = 1.05});
}

void CompareWithFewer(int enemies) {
  const Duel growth = Compare("ours", enemies, "ours", 300);
  const std::string crowd = std::to_string(enemies) + " enemies, ";
  Print(crowd + "march", growth.MarchRatio(), "times 300", {.atMost = enemies / 300 * 1.5});
  Print(crowd + "siege", growth.SiegeRatio(), "times 300", {.atMost = enemies / 300 * 1.5});
}

const Measurement kCrowd("crowd", [](const Words& words) {
  const int enemies = words.empty() ? 0 : std::stoi(words[0]);
  if (enemies <= 300) CompareWithOthers(enemies ? enemies : 300);
  if (!enemies || enemies > 300) CompareWithFewer(enemies ? enemies : 3000);
});
}  // namespace
