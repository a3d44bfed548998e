#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <map>
#include <stdexcept>

#include "bench.h"
#include "engine/base/log.h"
#include "engine/base/program_help.h"

namespace {
constexpr char kHelp[] = R"(bench [MEASUREMENT [WORD]...]
Prints the game's speed beside its limits, and fails when one is missed. Without a name: all of these, one after the other.
)";

std::map<std::string, void (*)(const Words&)>& Measurements() {
  static std::map<std::string, void (*)(const Words&)> measurements;
  return measurements;
}
int failures = 0;

void Run(const std::string& name, const Words& words) {
  std::printf("%s\n", name.c_str());
  SetLogListener([](LogKind kind, const std::string&) { failures += kind == LogKind::ERROR; });
  try {
    Measurements().at(name)(words);
  } catch (const std::exception& error) {
    std::printf("  FAILED: %s\n", error.what());
    ++failures;
  }
}

// In a process of its own, so that it finds nothing that an earlier one has loaded or left.
void RunApart(const std::string& name) {
  const pid_t child = fork();
  if (child == 0) {
    failures = 0;
    Run(name, {});
    std::exit(failures > 0);
  }
  int status = 1;
  if (child > 0) waitpid(child, &status, 0);
  failures += status != 0;
}
}  // namespace

Measurement::Measurement(const char* name, void (*run)(const Words&)) { Measurements()[name] = run; }

void Print(const std::string& what, double value, const std::string& unit, Limit limit) {
  std::printf("  %-44s %10.3f %-14s", what.c_str(), value, unit.c_str());
  if (limit.atLeast > 0) std::printf(" at least %.3f", limit.atLeast);
  if (std::isfinite(limit.atMost)) std::printf(" at most %.3f", limit.atMost);
  if (limit.atLeast > 0 || std::isfinite(limit.atMost)) {
    const bool kept = limit.atLeast <= value && value <= limit.atMost;
    std::printf("  %s", kept ? "ok" : "MISSED");
    failures += !kept;
  }
  std::printf("\n");
  std::fflush(stdout);
}

std::string ToldApart(const std::function<void(std::FILE* told)>& tell) {
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("no pipe");
  const pid_t child = fork();
  if (child == 0) {
    int errors = 0;
    SetLogListener([&](LogKind kind, const std::string&) { errors += kind == LogKind::ERROR; });
    std::FILE* const told = fdopen(ends[1], "w");
    tell(told);
    std::fclose(told);
    _exit(errors > 0);
  }
  close(ends[1]);
  std::ifstream heard("/dev/fd/" + std::to_string(ends[0]));
  std::string text((std::istreambuf_iterator<char>(heard)), {});
  close(ends[0]);
  int status = 1;
  if (child < 0 || waitpid(child, &status, 0) != child || status != 0) throw std::runtime_error("a visit failed");
  return text;
}

double Median(std::vector<double> values) {
  const auto middle = values.begin() + std::ptrdiff_t(values.size() / 2);
  std::nth_element(values.begin(), middle, values.end());
  return *middle;
}

double Median(int runs, const std::function<double()>& measure) {
  std::vector<double> values;
  for (int run = 0; run < runs; ++run) values.push_back(measure());
  return Median(std::move(values));
}

double Fastest(int runs, const std::function<double()>& speed) {
  double fastest = 0;
  for (int run = 0; run < runs; ++run) fastest = std::max(fastest, speed());
  return fastest;
}

double Milliseconds(const std::function<void()>& step) {
  const auto now = [] {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return double(used.tv_sec) * 1e3 + double(used.tv_nsec) * 1e-6;
  };
  const double start = now();
  step();
  return now() - start;
}

double ClockMilliseconds(const std::function<void()>& step) {
  const auto start = std::chrono::steady_clock::now();
  step();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

int main(int count, char** arguments) {
  const auto printNames = [] {
    for (const auto& [name, run] : Measurements()) std::printf(" %s", name.c_str());
    std::printf("\n");
  };
  if (AsksForHelp(count, arguments, kHelp)) return printNames(), 0;
  setenv("SDL_VIDEODRIVER", "dummy", 0);  // nobody needs to see the windows
  const Words words(arguments + 1, arguments + count);
  if (words.empty()) {
    for (const auto& [name, run] : Measurements()) RunApart(name);
  } else if (Measurements().contains(words[0])) {
    Run(words[0], {words.begin() + 1, words.end()});
  } else {
    std::printf("There is no measurement \"%s\". There are:", words[0].c_str());
    printNames();
    return 1;
  }
  return failures > 0;
}
