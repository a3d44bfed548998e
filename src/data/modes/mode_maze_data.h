// The maze's settings.
#pragma once
#include "engine/base/date_time.h"

struct ModeMazeData {
  static inline bool isOpen = false;                             // the server says so
  static inline const DateCycle cycle{DateTime(2021, 5, 2), 2};  // one run each
};
