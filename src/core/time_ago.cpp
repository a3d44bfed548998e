#include "core/time_ago.h"

#include "core/localize_manager.h"

std::string TimeAgo(TimeSpan passed) {
  if (passed.Days() > 0) return Localize("{0}d ago", passed.Days());
  if (passed.Hours() > 0) return Localize("{0}h ago", passed.Hours());
  if (passed.Minutes() > 0) return Localize("{0}m ago", passed.Minutes());
  return passed.Seconds() > 0 ? Localize("{0}s ago", passed.Seconds()) : "";
}
