// Something for a video that is watched to its end:
//   WatchAdForBonus(*this, "rewarded_daily_login", [this] { Claim(2); });
#pragma once
#include <string>

#include "core/ui/base_ui.h"

// Fingers reach nothing while it shows. `finished` runs whatever has become of the screen that asked.
void WatchRewardedAd(const std::string& placement, Action finished);
void WatchAdForBonus(BaseUI& screen, const std::string& placement, Action bonus);  // nothing once the screen has closed
