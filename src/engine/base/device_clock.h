// What the device's clocks say. Battles never ask them; dates, countdowns and gifts do.
#pragma once
#include "engine/base/date_time.h"

DateTime DeviceNow();  // the date that the player may change in the device's settings

// Time since the program's start, the hours that the device slept included. No setting changes it:
// a date from a server plus what passed since then stays true.
TimeSpan DeviceUptime();

// From here on both clocks stand still, the date at `now`, and move only by PassDeviceTime. Playthroughs live by this:
// their frames run faster than real time and their nights last no time at all.
void SetDeviceClock(DateTime now);
void PassDeviceTime(TimeSpan span);
void UseRealDeviceClock();
