#pragma once
#include "engine/base/date_time.h"

// Of the device, since some moment: it goes on while the device sleeps, and no setting changes it.
TimeSpan MachineUptime();
