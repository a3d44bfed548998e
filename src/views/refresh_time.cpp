#include "views/refresh_time.h"

#include "core/localize_manager.h"
#include "core/widgets/countdown.h"
#include "startup/tracker_controller.h"

namespace {
void ShowRefreshTime(Text& label, std::string (*timeLeft)()) {
  Countdown::Show(label, [timeLeft] { return Localize("Refreshed after {0}", timeLeft()); });
}
}  // namespace

void ShowTimeToNewDay(Text& label) { ShowRefreshTime(label, TrackerController::FormattedTimeLeftNewDay); }
void ShowTimeToNewWeek(Text& label) { ShowRefreshTime(label, TrackerController::FormattedTimeLeftNewWeek); }
void ShowTimeToNewMonth(Text& label) { ShowRefreshTime(label, TrackerController::FormattedTimeLeftNewMonth); }
