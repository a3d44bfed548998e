#include "engine/base/device_clock.h"

#include <ctime>

namespace {
TimeSpan Read(clockid_t clock) {
  std::timespec time{};
  clock_gettime(clock, &time);
  return TimeSpan::OfMilliseconds(std::int64_t(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000);
}

// CLOCK_BOOTTIME goes on while the device sleeps, CLOCK_MONOTONIC would not.
const TimeSpan programStart = Read(CLOCK_BOOTTIME);

struct SetClock {
  DateTime now;
  TimeSpan uptime;
};
std::optional<SetClock> setClock;
}  // namespace

DateTime DeviceNow() {
  return setClock ? setClock->now : DateTime::FromUnixMilliseconds(Read(CLOCK_REALTIME).TotalMilliseconds());
}
TimeSpan DeviceUptime() { return setClock ? setClock->uptime : Read(CLOCK_BOOTTIME) - programStart; }

void SetDeviceClock(DateTime now) { setClock = {now, DeviceUptime()}; }
void PassDeviceTime(TimeSpan span) {
  if (!setClock) throw std::runtime_error("the device's clock runs by itself until SetDeviceClock");
  setClock->now = setClock->now + span;
  setClock->uptime += span;
}
void UseRealDeviceClock() { setClock.reset(); }
