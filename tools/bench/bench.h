// What ./bench prints: the game's speed, each figure beside its limit. A file adds its measurement like this:
//   const Measurement kPaint("paint", [](const Words& words) {
//     Print("paint a battle", Median(5, [] { return Milliseconds(PaintBattle); }), "ms", {.atMost = 10});
//   });
// `./bench paint` runs only this one; what follows its name on the command line arrives as `words`.
#pragma once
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

double Median(std::vector<double> values);
double Median(int runs, const std::function<double()>& measure);
double Milliseconds(const std::function<void()>& step);       // of this thread on the processor: others may be busy
double ClockMilliseconds(const std::function<void()>& step);  // for what waits for another program
