#include "engine/platform/uptime.h"

#include <ctime>

TimeSpan MachineUptime() {
  std::timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);  // CLOCK_MONOTONIC rests while the device sleeps
  return TimeSpan::OfMilliseconds(std::int64_t(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000);
}
