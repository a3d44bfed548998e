// A bonus for a video that is watched to its end:
//   WatchAdForBonus(*this, "rewarded_daily_login", [this] { Claim(2); });
#pragma once
#include <string>

#include "core/ui/base_ui.h"

void WatchAdForBonus(BaseUI& screen, const std::string& placement, Action bonus);  // nothing once the screen has closed
