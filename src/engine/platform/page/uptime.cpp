#include "engine/platform/uptime.h"

#include <emscripten.h>

#include <chrono>

// The page's own clock rests while some phones sleep. What it missed the date tells, once the page is seen again.
namespace {
double missed = 0;  // milliseconds
double clockThen = 0, dateThen = 0;

double Date() {
  const std::chrono::duration<double, std::milli> since1970 = std::chrono::system_clock::now().time_since_epoch();
  return since1970.count();
}
}  // namespace

TimeSpan MachineUptime() { return TimeSpan::OfMilliseconds(std::int64_t(emscripten_get_now() + missed)); }

extern "C" EMSCRIPTEN_KEEPALIVE void NoteHidden() { clockThen = emscripten_get_now(), dateThen = Date(); }
extern "C" EMSCRIPTEN_KEEPALIVE void NoteSeenAgain() {
  constexpr double kClocksDiffer = 1000;
  const double rested = (Date() - dateThen) - (emscripten_get_now() - clockThen);
  if (rested > kClocksDiffer) missed += rested;
}
