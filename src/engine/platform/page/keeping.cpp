#include "engine/platform/keeping.h"

extern "C" {  // library.js
bool IsInIphonesBrowser();
bool HasHttps();
}

Keeping KeepingHere() {
  if (!IsInIphonesBrowser()) return Keeping::FOR_GOOD;
  return HasHttps() ? Keeping::A_WEEK_UNLESS_ON_HOME_SCREEN : Keeping::A_WEEK;
}
