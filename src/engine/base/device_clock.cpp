/*
 * Answers for date and uptime from the machine, or from the pair in setClock while one is held.
 */
#include "engine/base/device_clock.h"

#include <chrono>

#include "engine/platform/uptime.h"

namespace {
const TimeSpan programStart = MachineUptime();

DateTime MachineNow() {
  using namespace std::chrono;
  return DateTime::FromUnixMilliseconds(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
}

struct SetClock {
  DateTime now;
  TimeSpan uptime;
};
std::optional<SetClock> setClock;
}  // namespace

DateTime DeviceNow() { return setClock ? setClock->now : MachineNow(); }
TimeSpan DeviceUptime() { return setClock ? setClock->uptime : MachineUptime() - programStart; }

// DeviceUptime() is read before setClock is replaced, so uptime stands still at its present value,
// also when a clock was set already.
void SetDeviceClock(DateTime now) { setClock = {now, DeviceUptime()}; }
void PassDeviceTime(TimeSpan span) {
  if (!setClock) throw std::runtime_error("the device's clock runs by itself until SetDeviceClock");
  setClock->now = setClock->now + span;
  setClock->uptime += span;
}
void UseRealDeviceClock() { setClock.reset(); }
