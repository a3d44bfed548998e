// What ./bench prints: the game's speed, each figure beside its limit. A file adds its measurement like this:
//   const Measurement kPaint("paint", [](const Words& words) {
//     Print("paint a battle", Median(5, [] { return Milliseconds(PaintBattle); }), "ms", {.atMost = 10});
//   });
// `./bench paint` runs only this one; what follows its name on the command line arrives as `words`.
#pragma once
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <functional>
#include <limits>
#include <string>
#include <vector>

using Words = std::vector<std::string>;

struct Measurement {
  Measurement(const char* name, void (*run)(const Words& words));
};

struct Limit {
  double atLeast = 0, atMost = std::numeric_limits<double>::infinity();
};

// A missed limit makes ./bench end with an error.
void Print(const std::string& what, double value, const std::string& unit, Limit limit = {});

// For what a measurement writes: this process's own, since another ./bench may run beside it. It goes with its owner.
class BenchFolder {
public:
  explicit BenchFolder(const std::string& name)
      : path(std::filesystem::temp_directory_path() / ("fellmarch-bench-" + name + "-" + std::to_string(getpid()))) {
    std::filesystem::create_directories(path);
  }
  ~BenchFolder() { std::filesystem::remove_all(path); }
  BenchFolder(const BenchFolder&) = delete;

  const std::filesystem::path path;
};

// What `tell` writes there, in a process of its own that has loaded and painted nothing yet. Throws when it logs an
// error.
std::string ToldApart(const std::function<void(std::FILE* told)>& tell);

double Median(std::vector<double> values);
double Median(int runs, const std::function<double()>& measure);
double Fastest(int runs, const std::function<double()>& speed);  // whatever else runs only makes it slower
double Milliseconds(const std::function<void()>& step);          // of this thread on the processor: others may be busy
double ClockMilliseconds(const std::function<void()>& step);     // for what waits for another program
